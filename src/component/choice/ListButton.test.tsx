/*
 * Taps a ListButton with three options once per option, and checks the reported indexes and the
 * final title.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import ArrowLeftRight from 'lucide-react-native/icons/arrow-left-right';
import { expect, test, vi } from 'vitest';
import { ListButton } from './ListButton';

test('each tap selects the next option, and the first one after the last', async () => {
  const onItemSelect = vi.fn();
  const items = ['7 days', '30 days', '180 days'].map((title) => ({ title }));
  render(<ListButton defaultIndex={0} items={items} onItemSelect={onItemSelect} icon={ArrowLeftRight} />);
  // Each button is looked up by the title it should show now, so a tap that failed to change the
  // title would break the next lookup.
  for (const { title } of items) await userEvent.click(screen.getByRole('button', { name: title }));
  expect(onItemSelect.mock.calls).toEqual([[1], [2], [0]]);
  expect(screen.getByRole('button', { name: '7 days' })).toBeDefined();
});
