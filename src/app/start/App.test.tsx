/*
 * Renders the app with serverOrigin mocked to undefined, and expects the page that names the
 * missing setting.
 */
import { render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';

vi.mock('@/platform/build/serverOrigin', () => ({ serverOrigin: () => undefined }));

test('a build without server settings shows an explanation', async () => {
  // Loading App already calls startApp, so the import waits until the test runs.
  const { App } = await import('./App');
  render(<App />);
  expect(await screen.findByText('This version of the app lacks a setting')).toBeTruthy();
  expect(screen.getByText(/EXPO_PUBLIC_SERVER_ORIGIN/)).toBeTruthy();
});
