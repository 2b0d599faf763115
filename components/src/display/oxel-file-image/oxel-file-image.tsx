import { Component, Host, Prop, h } from '@stencil/core';
import { fileTypeColor } from './file-type-color';

const page =
  'M334 16H104a32 32 0 0 0-32 32v416a32 32 0 0 0 32 32h304a32 32 0 0 0 32-32V122z M334 16v74a32 32 0 0 0 32 32h74';

/** A document in the colour of its file type, with the type on a tag. */
@Component({ tag: 'oxel-file-image', styleUrl: 'oxel-file-image.css', shadow: false })
export class OxelFileImage {
  /** The file's extension without the dot. */
  @Prop() fileType?: string;
  /** Width and height in pixels; without it the image fills its container. */
  @Prop() maxSize?: number;

  render() {
    const color = fileTypeColor(this.fileType);
    const size = this.maxSize ? `${this.maxSize}px` : '100%';
    return (
      <Host style={{ width: size, height: size }}>
        <svg viewBox="0 0 512 512" aria-hidden="true">
          <path d={page} fill={color} fill-opacity="0.25" />
          <path d={page} fill="none" stroke={color} stroke-width="16" stroke-linejoin="round" />
        </svg>
        <span class="oxel-file-image-tag" style={{ backgroundColor: color }}>
          .{this.fileType || '?'}
        </span>
      </Host>
    );
  }
}
