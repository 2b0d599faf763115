import { Component, Event, type EventEmitter, Host, Method, Prop, Watch, h } from '@stencil/core';
import { isNumeric } from '../../values/is-numeric';
import { type SignaturePoint, type SignatureStroke } from './signature';
import { type Circle, StrokeTracer, dotSize } from './stroke-tracer';

const ink = 'black';
const paper = '#fff';

interface RunningStroke {
  readonly stroke: SignatureStroke;
  readonly tracer: StrokeTracer;
}

/** A surface to sign on with a finger, a pen or a mouse. */
@Component({ tag: 'oxel-signature-pad', styleUrl: 'oxel-signature-pad.css', shadow: true })
export class OxelSignaturePad {
  @Prop() readonlySignature = false;
  /** An even line, however fast the hand was. */
  @Prop() ignoreVelocity = false;
  /** Whose signature it is, for a screen reader. */
  @Prop({ attribute: 'aria-label' }) spokenLabel?: string;

  /** True each time the surface was wiped, false with the first mark on it. */
  @Event() isCleared!: EventEmitter<boolean>;
  /** The user has finished a stroke. */
  @Event() strokeEnd!: EventEmitter<void>;

  private canvas!: HTMLCanvasElement;
  private context?: CanvasRenderingContext2D | null;
  /** In CSS pixels, as it was measured. */
  private size = { width: 0, height: 0 };
  private strokes: SignatureStroke[] = [];
  /** By the pointers that draw them: a hand that lies on the glass draws beside the finger that signs. */
  private readonly running = new Map<number, RunningStroke>();
  private isBlank = true;
  private takesInput = false;
  private input?: AbortController;

  private measured!: () => void;
  /** A pad in a closed group has no size until the group opens. */
  private readonly hasSize = new Promise<void>((resolve) => (this.measured = resolve));
  private readonly sizeWatch = new ResizeObserver(() => this.measure());

  connectedCallback() {
    if (this.takesInput) this.listen();
  }

  disconnectedCallback() {
    this.input?.abort();
  }

  componentDidLoad() {
    this.sizeWatch.observe(this.canvas);
    this.measure();
  }

  /** The surface keeps the size that it is first shown in. */
  private measure() {
    const { clientWidth: width, clientHeight: height } = this.canvas;
    if (!width || !height) return;
    this.sizeWatch.disconnect();
    this.size = { width, height };
    const ratio = window.devicePixelRatio || 1;
    Object.assign(this.canvas, { width: width * ratio, height: height * ratio });
    this.context = this.canvas.getContext('2d');
    this.context?.scale(ratio, ratio);
    void this.clearSignature(!this.readonlySignature);
    this.measured();
  }

  /** @param reenable whether it can be signed again */
  @Method()
  async clearSignature(reenable = true): Promise<void> {
    if (this.context) {
      this.context.fillStyle = paper;
      this.context.fillRect(0, 0, this.canvas.width, this.canvas.height);
    }
    this.strokes = [];
    this.isBlank = true;
    this.takeInput(reenable && !this.readonlySignature);
    this.isCleared.emit(true);
  }

  @Method()
  async saveClearClose(): Promise<void> {
    await this.clearSignature();
  }

  /** The strokes themselves, not a copy. */
  @Method()
  async getData(): Promise<SignatureStroke[]> {
    return this.strokes;
  }

  /** Shows a stored signature; it must be cleared before anybody can sign again. */
  @Method()
  async setData(strokes: SignatureStroke[]): Promise<void> {
    await this.hasSize;
    await this.clearSignature(strokes.length === 0);
    this.strokes = strokes;
    for (const { color, points } of strokes) {
      const tracer = new StrokeTracer(this.ignoreVelocity);
      for (const point of points) this.draw(tracer.add(point) ?? [dotAt(point)], color);
    }
  }

  /** In device pixels. */
  @Method()
  async getDimensions(): Promise<{ width: number; height: number }> {
    await this.hasSize;
    const { width, height } = this.canvas;
    return { width, height };
  }

  @Method()
  async getCanvasElem(): Promise<HTMLCanvasElement> {
    return this.canvas;
  }

  @Method()
  async getImageDataURL(type?: string, quality?: number): Promise<string> {
    return this.canvas.toDataURL(type, quality);
  }

  @Watch('readonlySignature')
  follow() {
    // One that wasn't drawn yet looks for itself once it is measured.
    if (this.context) this.takeInput(!this.readonlySignature);
  }

  private takeInput(takesInput: boolean) {
    this.takesInput = takesInput;
    this.input?.abort();
    this.running.clear();
    this.canvas.style.touchAction = takesInput ? 'none' : 'auto';
    if (takesInput) this.listen();
  }

  private listen() {
    const { canvas } = this;
    this.input = new AbortController();
    const { signal } = this.input;
    canvas.addEventListener('pointerdown', this.startStroke, { signal });
    canvas.addEventListener('pointermove', this.continueStroke, { signal });
    document.addEventListener('pointerup', this.endStroke, { signal });
    document.addEventListener('pointercancel', this.endStroke, { signal });
    // Else the page scrolls under the finger, or the side menu comes along with it.
    for (const start of ['touchstart', 'mousedown'])
      canvas.addEventListener(start, keepToItself, { signal, passive: false });
  }

  private startStroke = (event: PointerEvent) => {
    const stroke: SignatureStroke = { color: ink, points: [] };
    this.strokes.push(stroke);
    this.running.set(event.pointerId, { stroke, tracer: new StrokeTracer(this.ignoreVelocity) });
    this.addPoint(event);
  };

  private continueStroke = (event: PointerEvent) => {
    if (this.running.has(event.pointerId)) this.addPoint(event);
  };

  private endStroke = (event: PointerEvent) => {
    if (!this.running.has(event.pointerId)) return;
    // A stroke that the phone breaks off has no place where it ended.
    if (event.type === 'pointerup') this.addPoint(event);
    this.running.delete(event.pointerId);
    this.strokeEnd.emit();
  };

  private addPoint(event: PointerEvent) {
    const { stroke, tracer } = this.running.get(event.pointerId)!;
    const { points, color } = stroke;
    const point = this.pointOf(event);
    const last = points.at(-1);
    if (last?.x === point.x && last.y === point.y) return;
    const circles = tracer.add(point);
    this.draw(last ? (circles ?? []) : [dotAt(point)], color);
    points.push(point);
  }

  /** The surface may be shown larger or smaller than it was measured, such as after the phone was turned. */
  private pointOf({ clientX, clientY }: PointerEvent): SignaturePoint {
    const { left, top, width, height } = this.canvas.getBoundingClientRect();
    const x = ((clientX - left) * this.size.width) / width;
    const y = ((clientY - top) * this.size.height) / height;
    return { x: isNumeric(x) ? x : 0, y: isNumeric(y) ? y : 0, time: Date.now() };
  }

  private draw(circles: Circle[], color: string) {
    if (!circles.length) return;
    if (this.isBlank) {
      this.isBlank = false;
      this.isCleared.emit(false);
    }
    if (!this.context) return;
    this.context.beginPath();
    for (const { x, y, radius } of circles) {
      this.context.moveTo(x + radius, y);
      this.context.arc(x, y, radius, 0, 2 * Math.PI);
    }
    this.context.fillStyle = color;
    this.context.fill();
  }

  render() {
    return (
      <Host class={{ closed: this.readonlySignature }}>
        <canvas
          ref={(canvas) => (this.canvas = canvas!)}
          role={this.spokenLabel ? 'img' : undefined}
          aria-label={this.spokenLabel}
        />
        {this.readonlySignature && <oxel-icon name="lock-closed-outline" size="medium" />}
      </Host>
    );
  }
}

const dotAt = ({ x, y }: SignaturePoint): Circle => ({ x, y, radius: dotSize });

function keepToItself(event: Event) {
  event.preventDefault();
  event.stopPropagation();
}
