/*
 * Walks through the copy of a ranked futures grid that a bonus pays for. The bot comes from the
 * public ranking, its id and type open the copy page, and a link there leads to the bonus form.
 * Pairs are put into the shared catalogue beforehand.
 */
import { screen } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { beforeAll, expect, test } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import G4FBonusFollowOrder from '@/bot/screens/create/readyMade/G4FBonusFollowOrder';
import { EmptyExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { ExchangeSymbolType } from '@/network/edition/edition';
import { AuthType } from '@/network/request/AuthType';
import { hosts, sendQuery } from '@/network/request/requests';
import CopyBotPage from './CopyBotPage';

// Requests for copies contain the market and id of the user's trading key, which must not be empty.
shareExchangeForTests({ apiKey: { exchange: 'velkor.v2', key_id: '1', alias: '' } });
// Pairs that the ranked grid may trade.
const pairs = ['BTC', 'ETH', 'SOL', 'XRP'].map((coin) =>
  pairForTests(`${coin}.PERP/USDT`, { symbolType: ExchangeSymbolType.future_perpetual }),
);

// The list and the map are built from the same `pairs`, so a lookup by symbol and a search in the
// list find the same objects.
beforeAll(() =>
  SymbolDataProvider.data$.next({
    ...EmptyExchangeSymbolData,
    spotSymbolData: { ...EmptyExchangeSymbolData.spotSymbolData, isLoaded: true },
    futurePSymbolData: { ...EmptyExchangeSymbolData.futurePSymbolData, isLoaded: true },
    allSymbols: pairs,
    symbolMap: new Map(pairs.map((pair) => [pair.symbol, pair])),
  }),
);

test('shows the bonus instead of an investment field if it pays for a copied futures grid', async () => {
  const ranking = sendQuery(`${hosts().kolPApi}/ranking/order_list`, {}, { authType: AuthType.None });
  const grid = toRecordList(toRecordOrEmpty(await firstValueFrom(ranking)).list).find(
    ({ hm_order_type }) => hm_order_type === 'future_grid_v4',
  );
  // Stops with a clear message if the ranking has no futures grid, before its missing id reaches
  // the page.
  if (!grid) throw new Error('None is ranked');
  const bot = { hmOrderId: grid.hm_order_id, hmOrderType: grid.hm_order_type };
  // Both pages are registered, as the link on the first one navigates to the second.
  const pages = { Home: () => 'Home', CopyBotPage, G4FBonusFollowOrder };
  const user = await openPageForTests(pages, 'CopyBotPage', bot);
  await user.click(await screen.findByRole('link', { name: 'Pay with a bonus instead' }));
  await screen.findByText('Paid by your bonus');
  // The sandbox starts with a bonus of 50 USDT for futures grids.
  expect(await screen.findByText('50 USDT')).toBeTruthy();
  // `queryByRole` doesn't wait, so this comes after the awaited texts. Any earlier, it would also
  // pass on a form that hasn't rendered yet.
  expect(screen.queryByRole('textbox', { name: 'Investment' })).toBeNull();
});
