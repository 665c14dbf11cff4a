/*
 * Checks that a denied save returns its result and also offers a way to the settings.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import * as appSettings from '@/platform/device/appSettings';
import * as photos from '@/platform/picture/savePicture';
import { savePictureToPhotos } from './savePictureToPhotos';

test('explains how to permit access to photos after it was denied', async () => {
  // `false` means that the user has denied access.
  vi.spyOn(photos, 'savePicture').mockResolvedValue(false);
  // Replaced so that pressing the button is only recorded.
  const openSettings = vi.spyOn(appSettings, 'openAppSettings').mockReturnValue();
  render(<OverlayHost />);
  // The result arrives while the explanation is still open, as `savePictureToPhotos` doesn't wait
  // for an answer.
  expect(await savePictureToPhotos('file:///poster.jpg')).toEqual({ isSaved: false });
  // The dot accepts a straight or a curly apostrophe.
  await screen.findByText(/isn.t allowed to add pictures/);
  await userEvent.click(screen.getByRole('button', { name: 'Settings' }));
  expect(openSettings).toHaveBeenCalledOnce();
});
