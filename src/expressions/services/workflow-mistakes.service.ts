import { inject, Injectable } from '@angular/core';
import { FileLogService } from '../../storage/log/file-log.service';
import type { OrElse } from '../templates/rendering/render-template';

/**
 * Conditions and texts are written by customers. What is wrong with one of them stands in the log, once, and the
 * screen goes on without it.
 */
@Injectable({ providedIn: 'root' })
export class WorkflowMistakesService {
  private readonly logFile = inject(FileLogService);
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

  private tell(message: string): void {
    if (this.told.has(message)) return;
    this.told.add(message);
    this.logFile.writeLogMessage(`workflow: ${message}`);
  }
}
