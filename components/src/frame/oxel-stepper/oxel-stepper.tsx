import { Component, Event, type EventEmitter, Host, Prop, h } from '@stencil/core';
import { canGoForward, isReachable, stepStatus } from './steps';

/** Where the user is in a process: one dot a step, with the way back to the finished ones. */
@Component({ tag: 'oxel-stepper', styleUrl: 'oxel-stepper.css', shadow: true })
export class OxelStepper {
  @Prop() steps?: number;
  /** The step being worked on, from 0; as many as there are steps when all are done. */
  @Prop() activeStep?: number;
  /** The step on the screen. */
  @Prop() selectedStep?: number;
  /** What a screen reader calls the arrows. */
  @Prop() backLabel = '';
  @Prop() nextLabel = '';
  /** Slides up out of sight. */
  @Prop() fadeOut = false;

  /** The step that the user asks for; the host shows it by `selectedStep`. */
  @Event() indexChange!: EventEmitter<number>;

  private askFor(index: number) {
    if (isReachable(index, this.activeStep ?? 0)) this.indexChange.emit(index);
  }

  render() {
    const { steps = 0, activeStep = 0, selectedStep = 0 } = this;
    return (
      <Host class={{ away: this.fadeOut }}>
        <button
          type="button"
          class="arrow"
          data-each-tap
          disabled={selectedStep <= 0}
          aria-label={`${this.backLabel} ${selectedStep} / ${steps}`}
          onClick={() => this.askFor(selectedStep - 1)}
        >
          <oxel-icon name="arrow-back" fontSize="18px" />
        </button>
        {Array.from({ length: steps }, (_, index) => (
          <button
            type="button"
            key={index}
            class={{ step: true, [stepStatus(index, activeStep)]: true, selected: index === selectedStep }}
            aria-label={`${index + 1} / ${steps}`}
            aria-current={index === selectedStep ? 'step' : undefined}
            disabled={!isReachable(index, activeStep)}
            onClick={() => this.askFor(index)}
          >
            <span class="dot" />
          </button>
        ))}
        <button
          type="button"
          class="arrow"
          data-each-tap
          disabled={!canGoForward(selectedStep, activeStep, steps)}
          aria-label={`${this.nextLabel} ${selectedStep + 2} / ${steps}`}
          onClick={() => this.askFor(selectedStep + 1)}
        >
          <oxel-icon name="arrow-forward" fontSize="18px" />
        </button>
      </Host>
    );
  }
}
