import { Component, Element, Event, type EventEmitter, Prop, State, Watch, h } from '@stencil/core';

interface Entry {
  text: string;
  isMarked: boolean;
}

export interface OptionsListSelection {
  value: string;
  /** The list that was tapped: whoever listens on the document tells its own list by it. */
  element: HTMLElement;
}

/** The choices that `oxel-autocomplete` proposes. */
@Component({ tag: 'oxel-options-list', styleUrl: 'oxel-options-list.css', shadow: true })
export class OxelOptionsList {
  /** What a screen reader calls the list. */
  @Prop({ attribute: 'aria-label' }) spokenLabel?: string;
  @Prop() options?: string[];
  /** Taken without effect, like `size` and `position`. */
  @Prop({ reflect: true, mutable: true }) selected?: string;
  @Prop() size?: object;
  @Prop() position?: object;

  @State() optionsList: Entry[] = [];
  @State() selectedOption?: string;

  @Event() optionsListSelect!: EventEmitter<OptionsListSelection>;

  @Element() host!: HTMLElement;

  componentWillLoad() {
    this.buildList();
  }

  @Watch('options')
  buildList() {
    this.optionsList = (this.options ?? []).map((text) => ({ text, isMarked: text === this.selectedOption }));
  }

  private select(value: string) {
    this.selectedOption = value;
    this.optionsListSelect.emit({ value, element: this.host });
  }

  render() {
    return (
      <ul role="listbox" aria-label={this.spokenLabel}>
        {this.optionsList.map(({ text, isMarked }) => (
          <li
            key={text}
            role="option"
            aria-selected={String(isMarked)}
            class={{ marked: isMarked }}
            onClick={() => this.select(text)}
          >
            {text}
          </li>
        ))}
      </ul>
    );
  }
}
