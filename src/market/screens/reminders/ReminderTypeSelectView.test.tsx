/*
 * Renders the radio group with two options and checks what is selected, displayed and reported.
 */
import { render, screen } from '@testing-library/react';
import { userEvent } from '@testing-library/user-event';
import { Text } from 'react-native';
import { expect, test, vi } from 'vitest';
import { ReminderTypeSelectView } from './ReminderTypeSelectView';

test('marks the selected option, and reports the index of a pressed one', async () => {
  const onItemPress = vi.fn<(index: number) => void>();
  const items = [
    { title: 'Price rises to', isHighLight: true },
    // `titleElement` replaces the displayed title, which remains the accessible name.
    { title: 'BTC', isHighLight: false, titleElement: <Text>Bitcoin</Text> },
  ];
  render(<ReminderTypeSelectView items={items} onItemPress={onItemPress} />);
  // `getByRole` throws if several elements match, so this also proves that no second option is
  // checked.
  expect(screen.getByRole('radio', { checked: true }).textContent).toBe('Price rises to');
  expect(screen.getByText('Bitcoin')).toBeTruthy();
  // Found by its title, although the screen shows Bitcoin instead.
  await userEvent.click(screen.getByRole('radio', { name: 'BTC' }));
  expect(onItemPress).toHaveBeenCalledExactlyOnceWith(1);
});
