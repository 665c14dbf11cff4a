import { fireEvent, screen } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { beforeEach, expect, test } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { dispatch } from '@/base/store/store';
import { findInventedFigures } from '@/component/page/inventedFiguresForTests';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { openOneClick } from '@/futures/open/oneClick/openOneClick';
import { leverageTiersOf } from '@/futures/pair/leverageTiers';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { hour } from '@/network/clock/spans';
import { queries } from '@/network/query/queries';
import { SetAppPreferences } from '@/order/choices/appPreferences';
import { FuturesAccount } from './account/FuturesAccount';
import { OneClickPositions } from './oneClick/position/OneClickPositions';
import { OrderForm } from './open/manual/OrderForm';
import { OpenOrders } from './orders/OpenOrders';
import { PositionList } from './positions/PositionList';
import { CashflowList } from './records/CashflowList';
import { FundingFeeRecordList } from './records/FundingFeeRecordList';
import { PositionRecordList } from './records/PositionRecordList';

const { simulate } = exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });

const symbol = 'BTC.PERP/USDT';
const pair = pairForTests(symbol, { precisionCost: 2 });
const order = (more: object) =>
  firstValueFrom(
    postCustomOrder({ symbol, side: 'BUY', position_side: 'BOTH', type: 'MARKET_QTY', ...more }),
  );

const openPositionsAndOrders = async () => {
  // Opens and closes a position, for the history, then opens another one.
  await order({ amount: '0.02' });
  await order({ side: 'SELL', position_side: 'LONG', amount: '0.02' });
  await order({ amount: '0.03' });
  await order({ type: 'LIMIT', price: '30000', amount: '0.01' });
  // One-click positions can only be opened once the leverage tiers are loaded.
  await queries.fetch(leverageTiersOf(symbol));
  const oneClick = { symbol: pair, side: 'BUY', leverage: 10, mode: 'Market' } as const;
  // The empty callback replaces the message about the outcome.
  await openOneClick({ ...oneClick, investInfo: { invest: '100' }, available: '1000' }, () => {});
  // Advances to the next funding, which is paid every 8 hours.
  await simulate('clock', { shift: 8 * hour });
};
let setup: Promise<void> | undefined;
beforeEach(async () => {
  dispatch(AccountAction.signIn, { userId: '10000001', isInitialized: true, isEnableManualAccount: true });
  SetAppPreferences('orderType', 'limit');
  setup ??= openPositionsAndOrders();
  await setup;
});

// The responses in which each number is left out once, and the view that displays them.
test.each<[string, RegExp, () => React.ReactNode]>([
  ['positions', /futureApiHostV2\/account/, () => <PositionList symbol={symbol} isActive />],
  ['the account', /futureApiHostV2\/account|balances_stat/, () => <FuturesAccount />],
  ['one-click positions', /tradingBotApiHost\/orders/, () => <OneClickPositions isOneClick isActive />],
  ['open orders', /orders\/active|smart_trigger\/active/, () => <OpenOrders symbol={symbol} isActive />],
  [
    'an order form',
    /futureApiHostV2\/(account|symbol_config|leverage_config)/,
    () => <OrderForm symbol={pair} />,
  ],
  ['ended positions', /positions\/(history|cashflow)/, PositionRecordList],
  ['gains and fees', /trade\/cashflow/, CashflowList],
  ['funding', /cashflow|funding/, FundingFeeRecordList],
])(
  '%s: shows no zero, sign or sum for missing values',
  async (_, from, View) => {
    const renderView = async () => {
      await openPageForTests({ Home: () => 'Home', View }, 'View');
      // The order form calculates only when both fields are filled.
      for (const [name, value] of [
        [/^Price/, '50000'],
        [/^Amount/, '1000'],
      ] as const)
        for (const field of screen.queryAllByRole('textbox', { name }))
          fireEvent.change(field, { target: { value } });
    };
    // Two rows per list are enough, as the view is rendered again for each number.
    expect(await findInventedFigures(renderView, { from, maxEntries: 2 })).toEqual([]);
  },
  // Milliseconds.
  120_000,
);
