import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  effect,
  type ElementRef,
  inject,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslocoPipe } from '@jsverse/transloco';
import { DisplaySymbol } from '../../../core/format/display-symbol';
import { isNumeric } from '../../../core/utility/values/numbers';
import { FileLogService } from '../../../storage/log/file-log.service';
import { CommunicationService } from '../../messages/communication.service';
import { FormFieldComponent, type FormFieldConfig } from '../fields/form-field.component';
import { InputElementErrorMessagesComponent } from '../fields/input-element-error-messages.component';
import {
  canvasLineToString,
  defaultSignatureBox,
  isSignature,
  type SignatureBox,
  type SignatureStroke,
  stringToCanvasLine,
} from './signature-strokes';
import { type SignatureImageConfig, SignatureUploadService } from './signature-upload.service';

interface SignatureConfig extends FormFieldConfig, SignatureImageConfig {
  /** Only with "report" the size counts. */
  readonly signatureType?: string;
  readonly width?: unknown;
  readonly height?: unknown;
}

/** Nobody signs from edge to edge: a signature that is shown again has this part of the pad's height around it. */
const padMargin = 0.15;

/** The component to sign on, as far as it is used here. */
interface SignaturePad extends HTMLElement {
  getData(): Promise<SignatureStroke[]>;
  setData(strokes: SignatureStroke[]): Promise<void>;
  getDimensions(): Promise<SignatureBox>;
  getCanvasElem(): Promise<HTMLCanvasElement>;
  clearSignature(): Promise<void>;
}

/**
 * A field for a signature. Its value are the strokes; on screens that aren't reports, each press of a button also sends
 * the picture of them.
 */
@Component({
  selector: 'oxel-custom-signature',
  imports: [InputElementErrorMessagesComponent, TranslocoPipe],
  templateUrl: './signature.component.html',
  styleUrl: './signature.component.css',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SignatureComponent extends FormFieldComponent<SignatureConfig> {
  private readonly uploads = inject(SignatureUploadService);
  private readonly logFile = inject(FileLogService);

  private readonly pad = viewChild<ElementRef<SignaturePad>>('pad');
  protected readonly isCleared = signal(true);
  protected readonly isReport = computed(() => this.context().activityImpl === 'reporting');
  protected readonly star = DisplaySymbol.MANDATORY_INDICATOR;

  private readonly value = computed(() => String(this.state()?.value ?? ''));
  /** What can be seen on the pad. */
  private drawn = '';

  constructor() {
    super();
    effect(() => {
      const [pad, value] = [this.pad()?.nativeElement, this.value()];
      if (!pad) this.drawn = '';
      else if (value !== this.drawn) untracked(() => void this.draw(pad, value));
    });
    inject(CommunicationService)
      .getMessage()
      .pipe(takeUntilDestroyed())
      .subscribe(() => void this.uploadImage());
  }

  /** After each stroke. Until somebody has signed, the value stays empty, whatever can be seen on the pad. */
  protected async takeStrokes(below: HTMLElement): Promise<void> {
    // A message that goes now leaves its room: nothing may move under the hand that signs.
    below.style.minHeight = `${below.getBoundingClientRect().height}px`;
    const strokes = await this.pad()?.nativeElement.getData();
    if (strokes) this.change(isSignature(strokes) ? canvasLineToString(strokes, this.targetBox()) : '');
  }

  protected async correct(): Promise<void> {
    await this.pad()?.nativeElement.clearSignature();
    this.change('');
  }

  private change(text: string): void {
    const control = this.inputControl();
    if (!control) return;
    control.markAsTouched();
    if (text === this.value()) return;
    this.drawn = text;
    control.markAsDirty();
    control.setValue(text);
  }

  private async draw(pad: SignaturePad, text: string): Promise<void> {
    this.drawn = text;
    const strokes = await this.strokesFor(pad, text);
    if (text === this.drawn) await pad.setData(strokes);
  }

  private async strokesFor(pad: SignaturePad, text: string): Promise<SignatureStroke[]> {
    const { width, height } = await pad.getDimensions();
    const ratio = window.devicePixelRatio || 1;
    const box = { width: width / ratio, height: height / ratio, margin: (height / ratio) * padMargin };
    return stringToCanvasLine(text, box, (message) => this.logFile.writeLogMessage(`layout: ${message}`));
  }

  private targetBox(): SignatureBox {
    const { signatureType, width, height } = this.config();
    const isSized = signatureType === 'report';
    return {
      width: isSized && isNumeric(width) ? Number(width) : defaultSignatureBox.width,
      height: isSized && isNumeric(height) ? Number(height) : defaultSignatureBox.height,
    };
  }

  /** Where it is hidden there is no pad, and nobody has signed. */
  private async uploadImage(): Promise<void> {
    const [pad, text] = [this.pad()?.nativeElement, this.value()];
    if (!pad || !text || this.isReport() || this.context().readonly) return;
    try {
      const element = this.elementTemplate();
      const which = this.layoutForm.isFirst(element) ? '' : element.outputId;
      const picture = this.isCleared() ? this.drawHidden(text) : pad.getCanvasElem();
      await this.uploads.upload(picture, this.config(), this.context(), which);
    } catch (error) {
      this.logFile.writeLogError(error, 'sending the picture of a signature failed');
    }
  }

  /** Nothing is drawn on a pad in a group that was never opened since the signature was put back there. */
  private async drawHidden(text: string): Promise<HTMLCanvasElement> {
    const pad = document.createElement('oxel-signature-pad') as SignaturePad;
    Object.assign(pad.style, { position: 'fixed', visibility: 'hidden' });
    document.body.append(pad);
    try {
      await pad.setData(await this.strokesFor(pad, text));
      return await pad.getCanvasElem();
    } finally {
      pad.remove();
    }
  }
}
