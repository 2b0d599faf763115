/**
 * Codes 0 to 5 that tell which kind of id an attachment's source is.
 */
export enum EnumAttachmentSource {
  attachment_source_call_id = 0,
  attachment_source_object_id = 1,
  attachment_source_callreport_id = 2,
  attachment_source_customerreport_id = 3,
  attachment_source_signature_id = 4,
  attachment_source_package_id = 5,
}
