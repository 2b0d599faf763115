import type { LivePreviewService } from './live-preview.service';

type Called = Pick<
  LivePreviewService,
  'connectLivePreview' | 'disconnectLivePreview' | 'sendLivePreviewMessage' | 'showWebsocketServerUrlAlert'
>;

/** Stands in the place of the link in every build that is not made for it. */
export class LivePreviewStubService implements Called {
  async connectLivePreview(): Promise<void> {}
  async disconnectLivePreview(): Promise<void> {}
  sendLivePreviewMessage(): void {}
  async showWebsocketServerUrlAlert(): Promise<void> {}
}
