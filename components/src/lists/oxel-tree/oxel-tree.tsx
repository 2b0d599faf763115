import { Component, Event, type EventEmitter, Host, Listen, Prop, State, Watch, h } from '@stencil/core';
import {
  type OpenNodes,
  type TreeFields,
  type TreeItem,
  type TreeNode,
  buildTreeItems,
  initiallyOpen,
  toggled,
  withOpened,
} from './tree-items';

/** A hierarchy of the host's records as a list that opens and closes. */
@Component({ tag: 'oxel-tree', styleUrl: 'oxel-tree.css', shadow: false })
export class OxelTree {
  @Prop() items: TreeNode[] = [];
  /** Prefix of the test ids. */
  @Prop() dataTestid?: string;
  /** Ids of nodes to open together with their ancestors. */
  @Prop() initialExpandedItems?: Set<string>;
  @Prop() childrenProperty = 'children';
  @Prop() idProperty = 'id';
  @Prop() labelProperty = 'label';
  @Prop() showDetailsButton = true;

  @State() expandedItems: OpenNodes = 'all';
  @State() treeItems: TreeItem[] = [];

  /** The record that the user has chosen. */
  @Event() detailsClick!: EventEmitter<TreeNode>;

  componentWillLoad() {
    this.expandedItems = initiallyOpen(this.items, this.initialExpandedItems ?? [], this.fields);
    this.draw();
  }

  @Watch('initialExpandedItems')
  openWanted(wanted?: Set<string>) {
    const open = this.expandedItems;
    if (open !== 'all') this.expandedItems = withOpened(open, this.items, wanted ?? [], this.fields);
    this.draw();
  }

  @Watch('items')
  draw() {
    this.treeItems = buildTreeItems(this.items, this.expandedItems, this.fields);
  }

  @Listen('toggleExpansion')
  handleToggleExpansion({ detail: id }: CustomEvent<string>) {
    this.expandedItems = toggled(this.expandedItems, id, this.items, this.fields);
    this.draw();
  }

  @Listen('treeItemClick')
  handleItemClick({ detail: node }: CustomEvent<TreeNode>) {
    this.detailsClick.emit(node);
  }

  private get fields(): TreeFields {
    const { idProperty, labelProperty, childrenProperty } = this;
    return { idProperty, labelProperty, childrenProperty };
  }

  render() {
    const testId = this.dataTestid && `${this.dataTestid}-container`;
    return (
      <Host>
        <div class="oxel-tree-container" data-test-id={testId}>
          {this.treeItems.map(this.item)}
        </div>
      </Host>
    );
  }

  private item = (treeItem: TreeItem) => (
    <oxel-tree-item
      key={treeItem.id}
      treeItem={treeItem}
      dataTestId={this.dataTestid && `${this.dataTestid}-item-${treeItem.id}`}
      showDetailsButton={this.showDetailsButton}
    >
      {treeItem.children.map(this.item)}
    </oxel-tree-item>
  );
}
