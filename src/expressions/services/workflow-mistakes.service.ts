import { inject, Injectable } from '@angular/core';
import { AlertService } from '../../platform/dialogs/alert.service';
import { EntityDefinitionsService } from '../../state/entities/entity-definitions.service';
import { FileLogService } from '../../storage/log/file-log.service';
import type { OrElse } from '../templates/rendering/render-template';

/** A translation key. */
export const mistakeText = 'login_page_erroneous_workflow';

/**
 * Conditions and texts are written by customers. What is wrong with one of them stands in the log, once, and the
 * screen goes on without it.
 */
@Injectable({ providedIn: 'root' })
export class WorkflowMistakesService {
  private readonly logFile = inject(FileLogService);
  private readonly definitions = inject(EntityDefinitionsService);
  private readonly alerts = inject(AlertService);
  private readonly told = new Set<string>();

  /** The result, or what stands in for it when the condition or text at hand has none. */
  readonly orElse: OrElse = (compute, substitute) => {
    try {
      return compute();
    } catch (error) {
      this.tell(error instanceof Error ? error.message : String(error));
      return substitute;
    }
  };

  /** What leads nowhere, or loses what was entered, is for the technician, too. */
  warn(): Promise<void> {
    return this.alerts.alert(mistakeText, 'global_title_warning');
  }

  /** What is read of a field that doesn't exist looks as if the field were empty. */
  expectField(entityName: string, fieldName: string): void {
    const reason = this.definitions.whyUnknown(entityName, fieldName);
    if (reason) this.tell(reason);
  }

  /** False for what was told before. */
  tell(message: string): boolean {
    if (this.told.has(message)) return false;
    this.told.add(message);
    this.logFile.writeLogMessage(`workflow: ${message}`);
    return true;
  }
}
