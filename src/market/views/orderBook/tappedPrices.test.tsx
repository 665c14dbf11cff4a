import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { useState } from 'react';
import { DeviceEventEmitter } from 'react-native';
import { expect, test } from 'vitest';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { PriceInput } from '@/market/views/pair/pairInputs';
import { FUTURE_ORDER_BOOK } from './futureOrderBookEvent';

const symbol = pairForTests('BTC/USDT', { precision: 1 });

/** "Price" is the default field: it gets tapped prices while no field has the focus. */
const Form = () => {
  const [trigger, setTrigger] = useState('');
  const [price, setPrice] = useState('');
  const [amount, setAmount] = useState('');
  return (
    <>
      <PriceInput
        symbol={symbol}
        label="Trigger"
        value={trigger}
        onTextChanged={setTrigger}
        takesTappedPrices="ifFocused"
      />
      <PriceInput
        symbol={symbol}
        label="Price"
        value={price}
        onTextChanged={setPrice}
        takesTappedPrices="unlessTyping"
      />
      <TradeInputV2 label="Amount" value={amount} onTextChanged={setAmount} />
    </>
  );
};

test('a tapped price is entered into the focused price field, or into the default one if no field has the focus', async () => {
  render(<Form />);
  const field = (name: string) => screen.getByRole('textbox', { name });
  const values = () =>
    ['Trigger', 'Price', 'Amount'].map((name) => (field(name) as HTMLInputElement).value.replace(',', ''));
  // The order book emits this event when the user taps a price.
  const tap = (price: number) => act(() => DeviceEventEmitter.emit(FUTURE_ORDER_BOOK, price));
  tap(60_000.04);
  expect(values()).toEqual(['', '60000.0', '']);
  await userEvent.type(field('Amount'), '2');
  // The focused field isn't one for prices, so the tap has no effect.
  tap(61_000);
  expect(values()).toEqual(['', '60000.0', '2']);
  await userEvent.click(field('Trigger'));
  tap(62_000);
  expect(values()).toEqual(['62000.0', '60000.0', '2']);
  // Moves the focus past the last field.
  await userEvent.tab();
  await userEvent.tab();
  await userEvent.tab();
  tap(63_000);
  expect(values()).toEqual(['62000.0', '63000.0', '2']);
});
