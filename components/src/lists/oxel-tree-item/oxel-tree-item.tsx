import { Component, Event, type EventEmitter, Host, Prop, h } from '@stencil/core';
import { type TreeItem, type TreeNode } from '../oxel-tree/tree-items';

/** One node of `oxel-tree`, with its open children inside. */
@Component({ tag: 'oxel-tree-item', styleUrl: 'oxel-tree-item.css', shadow: false })
export class OxelTreeItem {
  /** Test id of the node and prefix of its parts' test ids. */
  @Prop() dataTestId?: string;
  /** Not on disabled nodes. */
  @Prop() showDetailsButton = true;
  @Prop() treeItem?: TreeItem;

  @Event() toggleExpansion!: EventEmitter<string>;
  @Event() treeItemClick!: EventEmitter<TreeNode>;

  private toggle = (tap: Event) => {
    tap.stopPropagation();
    this.toggleExpansion.emit(this.treeItem!.id);
  };

  private choose = (tap: Event) => {
    tap.stopPropagation();
    if (!this.treeItem!.disabled) this.treeItemClick.emit(this.treeItem!.item);
  };

  render() {
    if (!this.treeItem) return <Host />;
    const { active, disabled, marked, expanded, expandable, label } = this.treeItem;
    return (
      <Host>
        <div class={{ 'oxel-tree-row': true, active, disabled, expanded }} data-test-id={this.dataTestId}>
          <div class="oxel-tree-row-content" data-test-id={this.testId('content')}>
            {expandable && this.button('expand', 'caret-forward-outline', this.toggle)}
            <button
              type="button"
              class={{ 'oxel-tree-label': true, indented: !expandable }}
              aria-disabled={String(disabled)}
              aria-current={active ? 'true' : undefined}
              onClick={this.choose}
            >
              {label}
              {marked && <span class="oxel-tree-mark" />}
            </button>
            {this.showDetailsButton && !disabled && this.button('details', 'chevron-forward', this.choose)}
          </div>
        </div>
        <div class="oxel-tree-children" data-test-id={this.testId('children-container')} hidden={!expanded}>
          <slot />
        </div>
      </Host>
    );
  }

  private button(role: 'expand' | 'details', icon: string, press: (tap: Event) => void) {
    return (
      <oxel-button
        class={`oxel-tree-${role}`}
        fill="clear"
        shape="round"
        data-test-id={this.testId(`${role}-button`)}
        aria-label={this.treeItem!.label}
        aria-expanded={role === 'expand' ? String(this.treeItem!.expanded) : undefined}
        onClick={press}
      >
        <oxel-icon slot="icon-only" name={icon} size={role === 'expand' ? 'small' : 'medium'} />
      </oxel-button>
    );
  }

  private testId(part: string): string | undefined {
    return this.dataTestId && `${this.dataTestId}-${part}`;
  }
}
