import {
  Component,
  Element,
  Event,
  type EventEmitter,
  Host,
  Listen,
  Method,
  Prop,
  State,
  Watch,
  h,
} from '@stencil/core';
import { type BackButtonEvent } from '@ionic/core';
import { foldFootersFor } from '../../frame/oxel-footer/folded-footers';
import { type FloatingMenuButton, placeOf } from './places';

/** The kit closes its dialogs with 100. */
const belowDialogs = 99;

/** A round button above the bottom edge that opens into a fan of up to five more. */
@Component({ tag: 'oxel-floating-menu', styleUrl: 'oxel-floating-menu.css', shadow: false })
export class OxelFloatingMenu {
  @Prop() icon = 'add';
  /** Accepted without effect. */
  @Prop() position = 'center';
  /** Without a list the main button opens nothing and tells its tap instead. */
  @Prop() buttons?: FloatingMenuButton[];
  @Prop() hide = false;
  /** What a screen reader calls the main button. */
  @Prop({ attribute: 'aria-label' }) spokenLabel?: string;

  @State() isActive = false;

  /** The user has opened the menu by its main button (true) or closed it by any (false). */
  @Event() floatingMenuOpen!: EventEmitter<boolean>;
  @Event() floatingMenuItemClick!: EventEmitter<FloatingMenuButton>;
  @Event() floatingMenuButtonClick!: EventEmitter<MouseEvent>;

  @Element() host!: HTMLElement;

  private veil?: HTMLElement;
  private main?: HTMLButtonElement;
  /** A screen that makes room for another takes its open menu along: the next one needs its footer. */
  private readonly size = new ResizeObserver(([{ contentRect }]) => {
    if (!contentRect.width) this.isActive = false;
  });

  componentDidLoad() {
    this.size.observe(this.veil!);
  }

  disconnectedCallback() {
    foldFootersFor(this.host, false);
  }

  @Watch('isActive')
  @Watch('hide')
  clearTheWay() {
    foldFootersFor(this.host, this.isOpen);
  }

  /** Opens the menu and tells nobody. */
  @Method()
  async open(): Promise<void> {
    this.isActive = true;
  }

  @Listen('keydown', { target: 'document' })
  closeByKey({ key }: KeyboardEvent) {
    if (this.isOpen && key === 'Escape') this.turn(false);
  }

  /** The phone's own. */
  @Listen('ionBackButton', { target: 'document' })
  closeByButton({ detail }: BackButtonEvent) {
    if (this.isOpen) detail.register(belowDialogs, () => this.turn(false));
  }

  private get isOpen(): boolean {
    return this.isActive && !this.hide;
  }

  private press = (click: MouseEvent) => {
    if (!this.buttons) this.floatingMenuButtonClick.emit(click);
    else this.turn(!this.isActive);
  };

  private turn(isActive: boolean) {
    this.isActive = isActive;
    // The others go with the menu, and the focus would go with them.
    this.main?.focus();
    this.floatingMenuOpen.emit(isActive);
  }

  private choose(button: FloatingMenuButton) {
    this.turn(false);
    this.floatingMenuItemClick.emit(button);
  }

  render() {
    const { isOpen, hide, buttons } = this;
    return (
      <Host>
        <div
          class={{ 'oxel-floating-menu': true, open: isOpen, away: hide }}
          ref={(veil) => (this.veil = veil)}
          onClick={({ target }) => target === this.veil && this.turn(false)}
        >
          <div class="oxel-floating-menu-disc" />
          <button
            ref={(main) => (this.main = main)}
            type="button"
            class="oxel-floating-menu-main"
            aria-label={this.spokenLabel}
            aria-expanded={buttons ? String(isOpen) : undefined}
            onClick={this.press}
          >
            <oxel-icon name={isOpen ? 'close' : this.icon} size="large" />
          </button>
          {buttons?.map((button, index) => (
            <button
              type="button"
              key={button.id}
              id={String(button.id)}
              class={`oxel-floating-menu-item ${placeOf(button, index) ?? 'no-place'}`}
              onClick={() => this.choose(button)}
            >
              <span class="oxel-floating-menu-symbol">
                <oxel-icon name={button.icon} size="medium" />
              </span>
              <span class="oxel-floating-menu-label">{button.label}</span>
            </button>
          ))}
        </div>
      </Host>
    );
  }
}
