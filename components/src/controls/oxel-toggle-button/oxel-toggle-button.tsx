import { Component, Event, type EventEmitter, Prop, State, h } from '@stencil/core';
import { defineCustomElement as defineIonButton } from '@ionic/core/components/ion-button.js';

defineIonButton();

/** A symbol that is on or off, such as the torch in a bar. */
@Component({
  tag: 'oxel-toggle-button',
  styleUrls: ['../../kit/button.css', 'oxel-toggle-button.css'],
  shadow: true,
})
export class OxelToggleButton {
  @Prop() trueIconName?: string;
  @Prop() falseIconName?: string;
  @Prop() buttonId?: string;
  /** Where it starts; later changes have no effect. */
  @Prop() defaultState = false;
  /** What a screen reader calls it. */
  @Prop({ attribute: 'aria-label' }) spokenLabel?: string;

  @State() state = false;

  @Event() toggleButtonClick!: EventEmitter<{ id?: string; state: boolean }>;

  componentWillLoad() {
    this.state = this.defaultState;
  }

  private toggle = () => {
    this.state = !this.state;
    this.toggleButtonClick.emit({ id: this.buttonId, state: this.state });
  };

  render() {
    return (
      <ion-button
        id={this.buttonId}
        data-test-id={this.buttonId}
        fill="clear"
        class="button-has-icon-only"
        aria-label={this.spokenLabel}
        aria-pressed={String(this.state)}
        onClick={this.toggle}
      >
        <oxel-icon name={this.state ? this.trueIconName : this.falseIconName} size="medium" />
      </ion-button>
    );
  }
}
