import { expect, it } from 'vitest';
import { findMissingInput, hasFields } from './records';

const bot =
  '{"type":"smart_copy","phone":"353-850000001","kol_signal_id":"3","trigger":"65000","trailing_percentage":"0.02","loss_stop":"-0.3","note":"Calm","exits":"{\\"value\\":\\"90000\\"}"}';

it('finds typed values that are missing in the created record', () => {
  // "fill:FIELD=TEXT" types into a field, other steps press a button. The server stores percentages as fractions, losses as
  // negative numbers, and phone numbers with their country code.
  const steps = [
    'fill:Trigger price=65000',
    'fill:Distance=2',
    'fill:Stop-loss=30',
    'fill:Close at=90000',
    'fill:Note=Calm',
    'fill:Phone number=850000001',
    'Start the bot',
  ];
  expect(findMissingInput(steps, [bot])).toEqual([]);
  // 6500 is only a part of the stored 65000.
  expect(findMissingInput([...steps, 'fill:Price=6500', 'fill:Name=My bot'], [bot])).toEqual([
    'fill:Price=6500',
    'fill:Name=My bot',
  ]);
});

it('compares the fields of the same record', () => {
  expect(hasFields([bot], { type: 'smart_copy', kol_signal_id: '3' })).toBe(true);
  // Text that ends in "…" matches any longer one.
  expect(hasFields([bot], { kol_signal_id: '…' })).toBe(true);
  expect(hasFields([bot], { copy_from: '…' })).toBe(false);
  expect(hasFields([bot, '{"copy_from":"3"}'], { type: 'smart_copy', copy_from: '3' })).toBe(false);
});
