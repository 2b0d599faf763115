/**
 * Codes for where an attachment came from, with 0 for none.
 */
export enum EnumAttachmentOrigins {
  attachment_origins_none = 0,
  attachment_origins_client = 1,
  attachment_origins_mobile = 2,
  attachment_origins_external = 3,
}
