import {
  ChangeDetectionStrategy,
  Component,
  computed,
  CUSTOM_ELEMENTS_SCHEMA,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  signal,
} from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslocoPipe } from '@jsverse/transloco';
import { createSelector } from '@ngxs/store';
import { filter, from, pairwise, switchMap } from 'rxjs';
import { joinFileName } from '../../../../core/utility/files/file-names';
import { filterTruthy } from '../../../../core/utility/functions/streams';
import { latestOf } from '../../../../engine/hosting/latest-of';
import type { UserTaskFinishedEvent } from '../../../../engine/hosting/user-task-base.component';
import { UserTaskLayoutComponent } from '../../../../layout/screen/user-task-layout.component';
import { LayoutTaskComponent } from '../../../../layout/tasks/layout-task.component';
import { AlertService } from '../../../../platform/dialogs/alert.service';
import { selectActivityIndexes, selectUserActivityList } from '../../../../state/oxel/activity.selectors';
import { AttachmentService } from '../../../../sync/attachments/attachment.service';
import { anyMimeType, usualExtension } from '../../../../sync/attachments/usual-extension';
import { EntityDataService } from '../../../../sync/data/entity-data.service';
import { busySignal } from '../../../../widgets/forms/busy-signal';
import { AddAttachmentsService } from '../adding/add-attachments.service';
import { BusyIndicator } from '../adding/busy-indicator';
import { CameraService } from '../adding/camera.service';
import { type AttachmentListItem, AttachmentSyncState } from '../files/attachment-list-item';
import { CallAttachmentsService } from '../files/call-attachments.service';
import { findDouble } from '../files/copy-names';
import { PhotoPreviews } from '../files/photo-previews';
import { AddMenuComponent } from './add-menu.component';
import { type AddSource, addSourcesOf, type AttachmentListConfigs } from './add-sources';
import { isStatusUnderWay } from '../../../../work/day/calls-and-tours';
import { AttachmentItemComponent, type AttachmentRenaming } from './attachment-item.component';

const { serverNewer, serverOnly } = AttachmentSyncState;

/** The step that the technician looks at. */
const selectShownStep = createSelector(
  [selectUserActivityList(), selectActivityIndexes()],
  (steps, { currentIndex }) => steps[currentIndex]?.guid,
);

type FooterElement = HTMLElement & { showFooter?(isVisible: boolean): Promise<void> };

/** The photos and documents of the call, from here and from the office. */
@Component({
  selector: 'oxel-attachment-list',
  imports: [AddMenuComponent, AttachmentItemComponent, IonSpinner, TranslocoPipe, UserTaskLayoutComponent],
  templateUrl: './attachment-list.component.html',
  styleUrl: './attachment-list.component.css',
  providers: [AddAttachmentsService, BusyIndicator, CallAttachmentsService, PhotoPreviews],
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AttachmentListComponent extends LayoutTaskComponent {
  protected readonly attachments = inject(CallAttachmentsService);
  private readonly adding = inject(AddAttachmentsService);
  private readonly busy = inject(BusyIndicator);
  private readonly files = inject(AttachmentService);
  private readonly entityData = inject(EntityDataService);
  private readonly alertService = inject(AlertService);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected readonly showSpinner = this.busy.isBusy;
  /** A name is being typed: the keyboard needs the footer's room. */
  protected readonly isNaming = signal(false);
  /** With single files, and with all of them at the end of a step. */
  private readonly isHandling = busySignal();

  private readonly options = computed((): AttachmentListConfigs => this.configs() ?? {});
  private readonly task = latestOf(() =>
    this.entityData.selectActive({ parentGuid: this.parentGuid() }, 'Task'),
  );
  protected readonly addSources = computed(() => addSourcesOf(this.options()));
  protected readonly showFab = computed(() => {
    const isOpen = !this.oxelActivity()?.readOnly || this.options().enableUploadInReadOnlyMode === true;
    return this.addSources().length > 0 && (isOpen || isStatusUnderWay(this.task()?.Status));
  });

  constructor() {
    super();
    const isOpened = this.followCall();
    this.followNewFiles(isOpened);
    this.followTurningAway();
    effect(() => {
      const isVisible = !this.isNaming();
      void this.host.querySelector<FooterElement>('oxel-footer')?.showFooter?.(isVisible);
    });
  }

  protected async add({ from: source }: AddSource): Promise<void> {
    await this.withSpinner(() =>
      source === 'files' ? this.adding.addFile(false) : this.adding.addPhoto(source),
    );
  }

  protected uploadAllFiles(): Promise<void> {
    return this.withSpinner(() => this.attachments.uploadAllFiles());
  }

  /**
   * What is here goes along, whatever the technician answers. The step is over only when everything waits in the queue:
   * nobody comes back to send what a phone has left behind that ended the application in between.
   */
  protected finishWithFiles(event: UserTaskFinishedEvent): Promise<void> {
    const activity = this.currentActivity();
    return this.isHandling.during(async () => {
      try {
        await this.uploadAllFiles();
      } finally {
        // An event may have brought the next step already.
        if (activity === this.currentActivity()) void this.handleUserTaskFinished(event);
      }
    }, activity?.guid);
  }

  /** Nobody presses the button of a step that he has left for good. */
  async leave(): Promise<boolean> {
    await this.uploadAllFiles();
    return true;
  }

  protected handleAttachmentUpload({ fullName }: AttachmentListItem): Promise<void> {
    return this.changeFolder(() => this.attachments.uploadFile(fullName));
  }

  protected handleAttachmentDownload(item: AttachmentListItem): Promise<void> {
    return this.fetch(item, () => this.attachments.downloadFile(item));
  }

  protected handleAttachmentOpen(item: AttachmentListItem): Promise<void> {
    return this.fetch(item, async () => {
      const isOld = item.syncState === serverNewer || item.syncState === serverOnly;
      const isHere = !isOld || (await this.attachments.downloadFile(item)) || item.syncState === serverNewer;
      if (isHere) await this.files.openFile(this.attachments.activeCallId(), item);
    });
  }

  protected handleAttachmentShare({ fullName, mimeType, Name }: AttachmentListItem): Promise<void> {
    return this.withSpinner(async () => {
      const { data: base64 } = await this.files.readFile(this.attachments.activeCallId(), fullName);
      await this.files.shareFile({ base64, mimeType: mimeType ?? anyMimeType, name: Name });
    });
  }

  protected handleAttachmentDelete({ fullName }: AttachmentListItem): Promise<void> {
    return this.changeFolder(async () => {
      await this.files.deleteFile(this.attachments.activeCallId(), fullName);
      await this.attachments.updateAttachmentsLists();
    });
  }

  protected handleAttachmentChange({ item, newName }: AttachmentRenaming): Promise<void> {
    return this.changeFolder(async () => {
      // The one sign that no file name can hold: the rest of "Pump/2: before" stays.
      const baseName = newName.replace(/[/\\]/g, '-');
      const Name = joinFileName(baseName, usualExtension(item));
      const others = this.attachments
        .attachmentsUIList()
        .filter(({ fullName }) => fullName !== item.fullName);
      if (findDouble(others, Name)) {
        await this.alertService.alert({ key: 'attachment_list_add_duplicate_found', Name });
        return;
      }
      await this.files.renameFile(this.attachments.activeCallId(), { ...item, Name: baseName }, item.Name);
      await this.attachments.updateAttachmentsLists();
    });
  }

  private fetch({ fullName }: AttachmentListItem, work: () => Promise<unknown>): Promise<void> {
    return this.isHandling.during(() => this.withSpinner(work), fullName);
  }

  /** Done when the call's folder is known. */
  private followCall(): Promise<void> {
    return new Promise((resolve) => {
      toObservable(this.oxelActivity)
        .pipe(
          filterTruthy(),
          switchMap(({ parentGuid }) =>
            from(
              this.withSpinner(() => this.attachments.initializeTaskFileDirectory(parentGuid)).finally(
                resolve,
              ),
            ).pipe(switchMap(() => this.entityData.selectEntitiesByContext({ parentGuid }, 'Attachments'))),
          ),
          takeUntilDestroyed(),
        )
        .subscribe((rows) => this.attachments.setAttachmentServerList(rows));
    });
  }

  /** The side menu and events lead away without asking. */
  private followTurningAway(): void {
    this.store
      .select(selectShownStep)
      .pipe(
        pairwise(),
        filter(([last]) => last !== undefined && last === this.currentActivity()?.guid),
        takeUntilDestroyed(),
      )
      .subscribe(() => void this.leave());
  }

  /** Photos taken before a restart and files of other applications may come with the very opening of the screen. */
  private followNewFiles(isOpened: Promise<void>): void {
    const add = (adding: () => Promise<void>) =>
      void this.withSpinner(async () => {
        await isOpened;
        await adding();
      });
    inject(CameraService)
      .restoredPhotos()
      .pipe(takeUntilDestroyed())
      .subscribe((photo) => add(() => this.adding.processPhoto(photo)));
    const sharing = this.files.addListenerForSharing((files) => {
      if (this.isShown()) add(() => this.adding.addSharedAttachment(files));
    });
    inject(DestroyRef).onDestroy(() => sharing.unsubscribe());
  }

  /** Screens of earlier steps, and of the last call, are kept behind the present one. */
  private isShown(): boolean {
    return !this.host.closest('[inert], oxel-activity-loader > .ion-page-hidden');
  }

  /** Whoever goes on at once sends what is there then, under its new name. */
  private changeFolder(change: () => Promise<void>): Promise<void> {
    return this.withSpinner(() => this.attachments.inTurn(change));
  }

  private withSpinner<Result>(operation: () => Promise<Result>): Promise<Result> {
    return this.busy.during(operation);
  }
}
