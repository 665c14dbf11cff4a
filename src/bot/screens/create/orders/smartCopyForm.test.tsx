/*
 * Renders the form for smart copies with an existing bot as its seed, and waits for the line about
 * the expert's profit share. The signal's id comes from the bot's record, while the share has to
 * be loaded.
 */
import { render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { findBotKind } from '@/bot/screens/create/botKinds';
import { PhoneForTests } from '@/component/page/PhoneForTests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import SmartCopyForm from './SmartCopyForm';

shareExchangeForTests();

test("shows the expert's share of a copied bot whose signal isn't listed", async () => {
  const order = convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type: 'smart_copy',
    base: 'ETH',
    quote: 'USDT',
    status: 'open',
    hm_order_data: {
      // The sandbox doesn't list this signal, as copying it is disabled. The form fetches its share of 10% by this id.
      kol_signal_id: '4',
      kol_nickname: 'Theo',
      signal_param: { signal_name: 'Breakout' },
    },
  });
  render(
    <PhoneForTests>
      <SmartCopyForm
        kind={findBotKind('smart_copy')!}
        symbol={pairForTests('ETH/USDT')}
        seed={order && { order }}
        params={{}}
        start={vi.fn()}
      />
    </PhoneForTests>,
  );
  // `findByText` keeps looking until the text appears, which is needed because the share arrives
  // only after the first render. `getByText` would fail at once.
  expect(await screen.findByText(/Profit share for .*Theo.*: 10%/)).toBeTruthy();
});
