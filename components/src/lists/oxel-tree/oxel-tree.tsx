import { Component, Event, type EventEmitter, Host, Listen, Prop, State, Watch, h } from '@stencil/core';
import {
  type OpenNodes,
  type TreeFields,
  type TreeItem,
  type TreeNode,
  buildTreeItems,
  countRows,
  initiallyOpen,
  toggled,
  withOpened,
} from './tree-items';

/** More than any screen shows. */
const pageSize = 40;

/**
 * A hierarchy of the host's records as a list that opens and closes. Of a long one it draws what is near the visible part,
 * and more whenever the end of that comes near.
 */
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
  @State() drawnRows = pageSize;

  /** The record that the user has chosen. */
  @Event() detailsClick!: EventEmitter<TreeNode>;

  private rows = 0;
  private end?: HTMLElement;
  private endWatch?: IntersectionObserver;

  componentWillLoad() {
    this.expandedItems = initiallyOpen(this.items, this.initialExpandedItems ?? [], this.fields);
    this.draw();
  }

  /** Observed anew after each page: when that didn't fill the sight, the end has never left it. */
  componentDidRender() {
    this.endWatch?.disconnect();
    if (!this.end) return;
    this.endWatch = new IntersectionObserver((entries) => {
      if (entries.some(({ isIntersecting }) => isIntersecting)) this.drawnRows += pageSize;
    });
    this.endWatch.observe(this.end);
  }

  disconnectedCallback() {
    this.endWatch?.disconnect();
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
    this.rows = countRows(this.treeItems);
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
          {this.drawItems()}
        </div>
        {this.rows > this.drawnRows && <div class="oxel-tree-end" ref={(end) => (this.end = end)} />}
      </Host>
    );
  }

  private drawItems() {
    let room = this.drawnRows;
    const drawItem = (treeItem: TreeItem) =>
      room-- > 0 && (
        <oxel-tree-item
          key={treeItem.id}
          treeItem={treeItem}
          dataTestId={this.dataTestid && `${this.dataTestid}-item-${treeItem.id}`}
          showDetailsButton={this.showDetailsButton}
        >
          {treeItem.children.map(drawItem)}
        </oxel-tree-item>
      );
    return this.treeItems.map(drawItem);
  }
}
