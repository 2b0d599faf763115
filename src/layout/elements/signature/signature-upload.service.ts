import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { splitDataUrl } from '../../../core/utility/files/data-url';
import { InterpolationService } from '../../../expressions/services/interpolation.service';
import { WorkflowMistakesService } from '../../../expressions/services/workflow-mistakes.service';
import type { WorkflowText } from '../../../state/oxel/definitions/workflow-text';
import { selectInstances, selectRootElements } from '../../../state/oxel/oxel.selectors';
import { AttachmentService } from '../../../sync/attachments/attachment.service';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import type { LayoutContext } from '../../model/layout-context';
import { roundOf } from './round-of';
import { generateSignatureImage } from './signature-image';

export interface SignatureImageConfig {
  /** Written below the signature. */
  readonly overlayText?: WorkflowText;
  /** Of the picture, from 0 to 1. */
  readonly overlayTextQuality?: number;
  /** Without its extension. */
  readonly fileName?: string;
}

/** Sends the picture of a signature as a file of the call. */
@Injectable({ providedIn: 'root' })
export class SignatureUploadService {
  private readonly attachments = inject(AttachmentService);
  private readonly entityData = inject(EntityDataService);
  private readonly interpolation = inject(InterpolationService);
  private readonly mistakes = inject(WorkflowMistakesService);
  private readonly store = inject(Store);

  /**
   * All but the picture is read at once: by the time it is drawn, the day of the screen may have ended.
   *
   * @param which tells it from other signatures on the same screen, whose files it would replace
   */
  async upload(
    picture: Promise<HTMLCanvasElement>,
    config: SignatureImageConfig,
    context: LayoutContext,
    which = '',
  ): Promise<void> {
    const task = this.entityData.getActive(context, 'Task');
    if (!task) return;
    const text = this.mistakes.orElse(
      () => this.interpolation.getCustomTextValue(config.overlayText, context),
      '',
    );
    const name = [plainName(`${task.Id}_${context.activityName}`), 'Signature', plainName(which)];
    const round = roundOf(
      this.store.selectSnapshot(selectInstances),
      this.store.selectSnapshot(selectRootElements),
      context.activityGuid,
    );
    const image = generateSignatureImage(await picture, text, config.overlayTextQuality);
    await this.attachments.upload(task, {
      Name: `${config.fileName || name.filter(Boolean).join('_')}${round && `(${round})`}.jpeg`,
      Data: splitDataUrl(image).base64,
      ContentType: 'image/jpeg',
    });
  }
}

function plainName(text: string): string {
  return text.replace(/[^a-z0-9]/gi, '_').toLowerCase();
}
