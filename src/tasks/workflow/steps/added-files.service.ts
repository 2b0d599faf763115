import { inject, Injectable } from '@angular/core';
import type { Attachments } from '../../../core/entities/entity-types';
import { EnumAttachmentOrigins } from '../../../core/entities/enums/calls/enum-attachment-origins';
import { EnumAttachmentSource } from '../../../core/entities/enums/calls/enum-attachment-source';
import { FileLogService } from '../../../storage/log/file-log.service';
import { AttachmentService } from '../../../sync/attachments/attachment.service';

/** The files of a call that go to the server or came there from here, as it will list them once it has them. */
@Injectable({ providedIn: 'root' })
export class AddedFilesService {
  private readonly files = inject(AttachmentService);
  private readonly logFile = inject(FileLogService);

  /** None where the phone refuses a folder: the step must go on. */
  async find(callNr: number): Promise<readonly Attachments[]> {
    try {
      await this.files.createDir(callNr);
      return await this.readFolder(callNr);
    } catch (error) {
      this.logFile.writeLogError(error, 'the files of the call could not be listed');
      return [];
    }
  }

  private async readFolder(callNr: number): Promise<readonly Attachments[]> {
    const { files } = await this.files.readDir(callNr);
    const found = files.map(async ({ name }, at) => {
      const { modDate, own, isSent } = await this.files.getModificationDate(callNr, name);
      // Copies of the office's files have the time of the server.
      const isAdded = modDate === own && (isSent || this.files.isWaiting(callNr, name, own));
      return isAdded ? [toRecord(callNr, name, Number(own), -1 - at)] : [];
    });
    return (await Promise.all(found)).flat();
  }
}

function toRecord(QvId: number, Name: string, time: number, Nr: number): Attachments {
  return {
    Nr,
    QvId,
    Name,
    ModifiedAt: new Date(time),
    Origin: EnumAttachmentOrigins.attachment_origins_mobile,
    AttachmentSource: EnumAttachmentSource.attachment_source_call_id,
  };
}
