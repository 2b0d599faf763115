export interface AttachmentListConfigs {
  readonly enableCamera?: boolean;
  readonly enableFilesystem?: boolean;
  readonly enableGallery?: boolean;
  readonly enableUploadInReadOnlyMode?: boolean;
}

/** Where files can be added from. */
export interface AddSource {
  readonly from: 'camera' | 'files' | 'gallery';
  readonly id: string;
  readonly icon: string;
  readonly label: string;
}

/** The one used most stands first. */
export function addSourcesOf({
  enableCamera,
  enableFilesystem,
  enableGallery,
}: AttachmentListConfigs): AddSource[] {
  return [
    ...(enableCamera === false ? [] : [camera]),
    ...(enableFilesystem === false ? [] : [files]),
    ...(enableGallery === false ? [] : [gallery]),
  ];
}

const camera: AddSource = {
  from: 'camera',
  id: 'attachment-list-add-image-button',
  icon: 'camera',
  label: 'attachment_list_take_picture_button',
};
const files: AddSource = {
  from: 'files',
  id: 'attachment-list-add-file-button',
  icon: 'document',
  label: 'attachment_list_upload_file_button',
};
const gallery: AddSource = {
  from: 'gallery',
  id: 'attachment-list-add-gallery-button',
  icon: 'image-outline',
  label: 'attachment_list_upload_image_button',
};
