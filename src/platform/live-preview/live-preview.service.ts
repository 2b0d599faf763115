import { Injectable } from '@angular/core';

/** The link to the workflow editor, over which a workflow is tried out while it is drawn. */
@Injectable({ providedIn: 'root', useFactory: () => new LivePreviewStubService() })
export abstract class LivePreviewService {
  abstract connectLivePreview(): Promise<void>;
  abstract disconnectLivePreview(): Promise<void>;
  abstract sendLivePreviewMessage(message: unknown): void;
  abstract showWebsocketServerUrlAlert(): void;
}

/** Stands in the place of the link in every build that is not made for it. */
export class LivePreviewStubService extends LivePreviewService {
  async connectLivePreview(): Promise<void> {}
  async disconnectLivePreview(): Promise<void> {}
  sendLivePreviewMessage(): void {}
  showWebsocketServerUrlAlert(): void {}
}
