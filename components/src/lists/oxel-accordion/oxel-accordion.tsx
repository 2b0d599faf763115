import { Component, Element, Listen, Prop, State, Watch, h } from '@stencil/core';
import { publishOpenEntries } from './accordion-tunnel';
import { type EntryKeys, withOpened, withToggled } from './open-entries';

/** Entries that open and close, one by one or all together. */
@Component({ tag: 'oxel-accordion', styleUrl: 'oxel-accordion.css', shadow: true })
export class OxelAccordion {
  /** The keys of all entries, as their summaries and details have them. */
  @Prop() itemKeys?: unknown[] | Set<unknown>;
  @Prop() expandButtonLabel = 'Expand all';
  @Prop() collapseButtonLabel = 'Collapse all';
  /** Each change opens or closes all entries; in between the user opens and closes single ones. */
  @Prop({ mutable: true }) expanded = false;

  @State() expandedItemKeys: EntryKeys = new Set();

  @Element() host!: HTMLElement;

  componentWillLoad() {
    this.follow();
  }

  componentDidRender() {
    publishOpenEntries(this.host, this.expandedItemKeys);
  }

  @Watch('expanded')
  follow() {
    this.expandedItemKeys = this.expanded ? withOpened(this.expandedItemKeys, this.itemKeys) : new Set();
  }

  /** Entries that come later open like the others; those that the user has closed stay closed. */
  @Watch('itemKeys')
  openNewEntries(keys?: Iterable<unknown>, earlier?: Iterable<unknown>) {
    const known = new Set(earlier);
    const added = [...(keys ?? [])].filter((key) => !known.has(key));
    if (this.expanded && added.length) this.expandedItemKeys = withOpened(this.expandedItemKeys, added);
  }

  @Listen('toggleExpand')
  handleExpand({ detail }: CustomEvent<{ itemKey?: unknown }>) {
    this.expandedItemKeys = withToggled(this.expandedItemKeys, detail.itemKey);
  }

  private setAll(expanded: boolean) {
    if (this.expanded === expanded) this.follow();
    else this.expanded = expanded;
  }

  render() {
    return [
      <div class="all">
        <oxel-button id="ExpandAll" fill="clear" size="small" onClick={() => this.setAll(true)}>
          {this.expandButtonLabel}
        </oxel-button>
        <oxel-button id="CollapseAll" fill="clear" size="small" onClick={() => this.setAll(false)}>
          {this.collapseButtonLabel}
        </oxel-button>
      </div>,
      <slot />,
    ];
  }
}
