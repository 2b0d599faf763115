const colors: Record<string, string> = {
  pdf: '#E95340',
  xls: '#006e38',
  csv: '#006e38',
  xlsx: '#006e38',
  docx: '#31578f',
  dotx: '#31578f',
  odt: '#31578f',
  pptx: '#CA4528',
  pptm: '#CA4528',
  ppt: '#CA4528',
};

/** The colours people know from the programs that write these files; they belong to no theme. */
export function fileTypeColor(fileType?: string): string {
  return Object.hasOwn(colors, fileType ?? '') ? colors[fileType!] : '#333333';
}
