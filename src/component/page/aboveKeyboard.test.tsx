import { act, fireEvent, render, screen } from '@testing-library/react';
import { Keyboard, TextInput, View } from 'react-native';
import { expect, test, vi } from 'vitest';
import * as places from '@/platform/page/measureInApp';

test('of nested views, only the outermost makes room for the keyboard, also if it was already open', async () => {
  // The outermost view is at 0/100 and has a size of 400 × 700.
  vi.spyOn(places, 'measureInApp').mockImplementation((_view, onMeasured) => onMeasured(0, 100, 400, 700));
  const listeners: [name: string, listener: (event: object) => void][] = [];
  vi.spyOn(Keyboard, 'addListener').mockImplementation((name, listener) => {
    listeners.push([name, listener as never]);
    return { remove: () => {} } as never;
  });
  Object.assign(Keyboard, { scheduleLayoutAnimation: vi.fn() });
  const emitEvent = (event: string) =>
    act(() => {
      for (const [name, listener] of listeners)
        if (name === event) listener({ endCoordinates: { screenY: 500, height: 400 } });
    });
  // The version for phones: without the extension, tests would load the one for browsers.
  const { AboveKeyboard } = await import('./AboveKeyboard.tsx');
  emitEvent('keyboardDidShow');
  render(
    <AboveKeyboard>
      <AboveKeyboard>
        <View testID="page">
          <TextInput aria-label="Amount" />
        </View>
      </AboveKeyboard>
    </AboveKeyboard>,
  );
  // A spacer below the content keeps it above the keyboard.
  const spacerStyle = () => screen.getByTestId('page').nextElementSibling?.getAttribute('style');
  // Views ignore the keyboard until one of their fields is focused.
  expect(spacerStyle()).toBeUndefined();
  fireEvent.focus(screen.getByRole('textbox'));
  // The view ends at 100 + 700, and the keyboard begins at 500.
  expect(spacerStyle()).toBe('height: 300px;');
  emitEvent('keyboardDidHide');
  expect(spacerStyle()).toBeUndefined();
  emitEvent('keyboardDidShow');
  expect(spacerStyle()).toBe('height: 300px;');
});
