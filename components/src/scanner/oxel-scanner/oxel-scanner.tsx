import { Component, Element, Event, type EventEmitter, Method, Prop, State, h } from '@stencil/core';
import type { ReadResult } from 'zxing-wasm/reader';
import { cameraFailure, closeCamera, openCamera } from '../open-camera';

/** Milliseconds between two looks at the camera's picture. */
const pause = 500;

/** Reads codes from the camera for as long as it is on the page. */
@Component({ tag: 'oxel-scanner', styleUrl: 'oxel-scanner.css', shadow: true })
export class OxelScanner {
  /** Without the line that moves over the picture. */
  @Prop() disableScanAnimation = false;
  /** The line as it looks when something was found. */
  @Prop() scanAnimationHighlight = false;
  /** Begins the test ids of the parts. */
  @Prop() dataTestid?: string;

  @State() cameraErrorString = '';

  /** Each code that is seen, again with each look. */
  @Event() scanResult!: EventEmitter<ReadResult>;

  @Element() host!: HTMLElement;

  private readonly frame = document.createElement('canvas');
  private video?: HTMLVideoElement;
  private stream?: MediaStream;
  private timer?: ReturnType<typeof setTimeout>;
  private flashLightMode = false;

  connectedCallback() {
    // Only when it comes back to the page: before the first drawing there is no place for the picture.
    if (this.video) void this.start();
  }

  componentDidLoad() {
    void this.start();
  }

  disconnectedCallback() {
    this.stop();
  }

  /** Turns the camera's light on and off, where it has one. */
  @Method()
  async toggleTorch(): Promise<void> {
    this.flashLightMode = !this.flashLightMode;
    await this.shine();
  }

  private async start() {
    try {
      const stream = await openCamera();
      if (!this.host.isConnected) return closeCamera(stream);
      this.stream = stream;
      this.video!.srcObject = stream;
      // A call or another application may take the camera away: the picture would stay black without a word.
      stream.getVideoTracks()[0].onended = () => this.fail(new Error(cameraFailure));
      // In the dark, the light is asked for before the camera is there.
      if (this.flashLightMode) void this.shine().catch(report);
      await this.look();
    } catch (error) {
      this.fail(error);
    }
  }

  private async shine() {
    const torch = { torch: this.flashLightMode } as MediaTrackConstraintSet;
    await this.stream?.getVideoTracks()[0].applyConstraints({ advanced: [torch] });
  }

  private stop() {
    clearTimeout(this.timer);
    closeCamera(this.stream);
    this.stream = undefined;
  }

  private async look() {
    const { findCode } = await import('../find-code');
    const picture = this.takePicture();
    const code = picture && (await findCode(picture));
    if (!this.stream) return;
    if (code) this.scanResult.emit(code);
    this.timer = setTimeout(() => this.look().catch((error) => this.fail(error)), pause);
  }

  /** Nothing before the camera gives its first picture. */
  private takePicture(): ImageData | undefined {
    const { videoWidth: width, videoHeight: height } = this.video!;
    if (!width) return undefined;
    Object.assign(this.frame, { width, height });
    const context = this.frame.getContext('2d', { willReadFrequently: true })!;
    context.drawImage(this.video!, 0, 0);
    return context.getImageData(0, 0, width, height);
  }

  private fail(error: unknown) {
    this.stop();
    this.cameraErrorString = error instanceof Error ? error.message : String(error);
    report(error);
  }

  render() {
    const testId = (part: string) => this.dataTestid && `${this.dataTestid}-${part}`;
    if (this.cameraErrorString) {
      return (
        <div class="wrapper" data-testid={testId('wrapper')}>
          <p role="alert" data-testid={testId('error')}>
            {this.cameraErrorString}
          </p>
        </div>
      );
    }
    return (
      <div class="wrapper" data-testid={testId('wrapper')}>
        <video autoplay muted playsinline ref={(video) => (this.video = video)} />
        <div class="overlay" data-testid={testId('overlay')}>
          {!this.disableScanAnimation && <div class={{ line: true, hit: this.scanAnimationHighlight }} />}
        </div>
      </div>
    );
  }
}

function report(error: unknown) {
  // eslint-disable-next-line no-console
  console.error(error);
}
