import { Component, Host, Prop, Watch, h } from '@stencil/core';

/** A summary line that opens and closes what belongs to it. */
@Component({ tag: 'oxel-group', styleUrl: 'oxel-group.css', shadow: true })
export class OxelGroup {
  @Prop() condensed = false;
  /** Each change opens or closes the group; in between the user does. */
  @Prop() expanded = false;
  /** Without space at the sides of the summary. */
  @Prop() internal = false;
  @Prop() summary?: string;

  private details?: HTMLDetailsElement;

  componentDidLoad() {
    this.follow();
  }

  @Watch('expanded')
  follow() {
    if (this.details) this.details.open = this.expanded;
  }

  render() {
    const { condensed, internal } = this;
    return (
      <Host class={{ condensed, internal }}>
        <details ref={(details) => (this.details = details as HTMLDetailsElement)}>
          <summary>
            <oxel-icon name="chevron-forward" size="medium" />
            {this.summary && <oxel-text text={this.summary} condensed={condensed} />}
            <slot name="summary" />
          </summary>
          <div class="body">
            <slot />
          </div>
        </details>
      </Host>
    );
  }
}
