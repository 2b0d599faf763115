import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  ElementRef,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { IonItem } from '@ionic/angular/ion-item';
import { IonItemOption } from '@ionic/angular/ion-item-option';
import { IonItemOptions } from '@ionic/angular/ion-item-options';
import { IonItemSliding } from '@ionic/angular/ion-item-sliding';
import { TranslocoPipe } from '@jsverse/transloco';
import { formatByteSize } from '../../../../core/utility/files/file-names';
import { usualExtension } from '../../../../sync/attachments/usual-extension';
import { FormatDateTimePipe } from '../../../../widgets/forms/format-date-time.pipe';
import { type AttachmentListItem, AttachmentSyncState } from '../files/attachment-list-item';
import { PhotoPreviews } from '../files/photo-previews';
import { syncIndicators } from './sync-indicators';

const { inSync, localOnly, serverNewer, serverOnly, waiting } = AttachmentSyncState;

export interface AttachmentRenaming {
  readonly item: AttachmentListItem;
  /** Without the extension. */
  readonly newName: string;
}

/** One file of the call, with what can be done to it. */
@Component({
  selector: 'oxel-attachment-item',
  imports: [FormatDateTimePipe, IonItem, IonItemOption, IonItemOptions, IonItemSliding, TranslocoPipe],
  templateUrl: './attachment-item.component.html',
  styleUrl: './attachment-item.component.css',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AttachmentItemComponent {
  readonly attachmentData = input.required<AttachmentListItem>();
  readonly isOdd = input(false);

  readonly attachmentItemChange = output<AttachmentRenaming>();
  readonly attachmentItemDelete = output<AttachmentListItem>();
  readonly attachmentItemShare = output<AttachmentListItem>();
  readonly attachmentItemOpen = output<AttachmentListItem>();
  readonly attachmentItemDownload = output<AttachmentListItem>();
  readonly attachmentItemUpload = output<AttachmentListItem>();
  readonly editModeChange = output<boolean>();

  private readonly previews = inject(PhotoPreviews);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly sliding = viewChild(IonItemSliding);

  protected readonly editMode = signal(false);
  protected readonly preview = computed(() => this.previews.of(this.attachmentData().fullName));
  protected readonly extension = computed(
    () => usualExtension(this.attachmentData()) || this.attachmentData().fileExt,
  );
  protected readonly size = computed(() => formatByteSize(this.attachmentData().fileSize ?? 0));
  protected readonly indicator = computed(() => syncIndicators[this.attachmentData().syncState]);
  protected readonly isSettled = computed(() => [inSync, waiting].includes(this.attachmentData().syncState));
  protected readonly isLocalOnly = computed(() => this.attachmentData().syncState === localOnly);
  protected readonly isServerOnly = computed(() => this.attachmentData().syncState === serverOnly);
  protected readonly isPdf = computed(() => this.attachmentData().mimeType === 'application/pdf');

  protected handleSyncClick(): void {
    const item = this.attachmentData();
    if (item.syncState === serverOnly || item.syncState === serverNewer)
      this.attachmentItemDownload.emit(item);
    else if (!this.isSettled()) this.attachmentItemUpload.emit(item);
  }

  protected async toggleOptions(): Promise<void> {
    const isOpen = (await this.sliding()?.getOpenAmount()) !== 0;
    await (isOpen ? this.sliding()?.close() : this.sliding()?.open('end'));
  }

  protected async choose(choice: { emit(item: AttachmentListItem): void }): Promise<void> {
    await this.sliding()?.close();
    choice.emit(this.attachmentData());
  }

  protected async startEditMode(): Promise<void> {
    await this.sliding()?.close();
    this.editMode.set(true);
    this.editModeChange.emit(true);
    // The field is there with the next drawing.
    requestAnimationFrame(() => {
      const field = this.host.querySelector('input');
      field?.focus();
      field?.scrollIntoView({ block: 'center' });
    });
  }

  /** Leaving the field ends it too. A name that was emptied stays as it was. */
  protected submitInputChanges(typed: string): void {
    if (!this.editMode()) return;
    this.editMode.set(false);
    this.editModeChange.emit(false);
    const newName = typed.trim();
    const item = this.attachmentData();
    if (newName && newName !== item.Name) this.attachmentItemChange.emit({ item, newName });
  }
}
