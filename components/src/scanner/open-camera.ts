const back = /back|rear|environment/i;

export const cameraFailure = 'Unable to initialize Camera';

/** Fine enough for the thin bars of a long code held at arm's length. */
const resolution = { width: { ideal: 1280 }, height: { ideal: 720 } };

/** The picture of the camera at the back, where one says that it is there, else of the first. */
export async function openCamera(): Promise<MediaStream> {
  if (!navigator.mediaDevices) throw new Error("Can't get user media, this is not supported.");
  // Browsers name their cameras only to those who have been allowed to use one.
  const stream = await open({});
  const cameras = (await navigator.mediaDevices.enumerateDevices()).filter(
    ({ kind }) => kind === 'videoinput',
  );
  const { deviceId } = cameras.find(({ label }) => back.test(label)) ?? cameras[0] ?? {};
  if (!deviceId || deviceId === stream.getVideoTracks()[0].getSettings().deviceId) return stream;
  closeCamera(stream);
  return open({ deviceId: { exact: deviceId } });
}

export function closeCamera(stream?: MediaStream): void {
  for (const track of stream?.getTracks() ?? []) track.stop();
}

async function open(camera: MediaTrackConstraints): Promise<MediaStream> {
  try {
    return await navigator.mediaDevices.getUserMedia({ video: { ...resolution, ...camera }, audio: false });
  } catch (cause) {
    const isMissing = ['DevicesNotFoundError', 'NotFoundError'].includes((cause as DOMException).name);
    throw new Error(isMissing ? 'No Camera found' : cameraFailure, { cause });
  }
}
