/*
 * Puts the image folder before a file name, without encoding it.
 */
import { Pipe, type PipeTransform } from '@angular/core';

@Pipe({ name: 'imagePath' })
export class ImagePathPipe implements PipeTransform {
  transform(fileName: string): string {
    return `./assets/images/${fileName}`;
  }
}
