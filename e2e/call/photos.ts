import { expect, type Locator, type Page } from '@playwright/test';
import type { StandInServer } from '../../server/start-server';

/** Done when the list has so many. */
export async function takePhoto(page: Page, step: Locator, count: number): Promise<void> {
  await step.getByTestId('attachmentListOpenMenu').click();
  const choosing = page.waitForEvent('filechooser');
  await page.getByText('Take picture').locator('visible=true').click();
  const buffer = Buffer.from('/9j/4AAQ', 'base64');
  await (await choosing).setFiles({ name: 'IMG_1.JPG', mimeType: 'image/jpeg', buffer });
  await expect(step.locator('oxel-attachment-item').filter({ hasText: '17_' })).toHaveCount(count);
}

export const photosOfCall = ({ world }: StandInServer) =>
  world.records.all('Attachments').filter(({ QvId, Origin }) => QvId === 17 && Origin === 2).length;
