import { firstValueFrom, NEVER } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { askFutures, changeFutures } from '@/futures/requests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { lendForTests } from '@/network/dependency/lendForTests';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { toCustomAsset } from '@/futures/account/customAsset';
import { postCustomOrder } from '@/futures/open/postOrder';
import { DEFAULT_FEE_RATE } from '@/futures/pair/feeRates';
import { queryFuturesIndexOnce } from '@/futures/pair/futuresIndexOnce';
import { reverseRequests, reverseWithRequest } from './reverseByHand';

let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  lendForTests(sandbox.origin, signedIn);
});
afterEach(() => sandbox.close());

const symbol = pairForTests('BTC.PERP/USDT', { precision: 1, amount: 5, precisionCost: 4 });
/** All that there is. */
const money = 100;
const account = async () => toCustomAsset(await firstValueFrom(askFutures('/account')));
const set = (path: string, data: object) =>
  firstValueFrom(changeFutures(`/symbol_config/${path}`, { symbol: symbol.symbol, ...data }));

test.each([
  [20, 0.97],
  [20, 1.01],
  [50, 0.995],
])(
  'an isolated position at %dx is turned round without other money, at %d of its price',
  async (leverage, factor) => {
    await set('leverage', { leverage: String(leverage) });
    await set('isolated_mode', { isolated_mode: 'ISOLATED' });
    const all = (await account()).balanceMap.USDT?.available;
    const amount = new SafeDecimal(all).minus(money).toFixed();
    const move = { from_account_type: 'trader', target_account_type: 'bot', coin: 'USDT', amount } as const;
    await firstValueFrom(AssetAPILib.transfer(move));
    const spending = (money * leverage * 0.97).toFixed(0);
    const buy = { symbol: symbol.symbol, side: 'BUY', type: 'MARKET', position_side: 'BOTH', spending };
    await firstValueFrom(postCustomOrder(buy));
    await sandbox.turn('price', { coin: 'BTC', factor });
    await sandbox.turn('clock', { shift: 2000 });
    const asset = await account();
    const [position] = asset.positions;
    if (!position) throw new Error('There is no position');
    const { markPrice } = await firstValueFrom(queryFuturesIndexOnce(symbol.symbol));
    const requests = reverseRequests({
      position,
      symbol,
      asset,
      latestPrice: markPrice,
      markPrice,
      feeRate: DEFAULT_FEE_RATE.taker,
    });
    const end = await reverseWithRequest(position.position_id, requests, () => NEVER, vi.fn());
    expect(end).toMatchObject({ end: 'accepted' });
    const [reversed] = (await account()).positions;
    expect(reversed).toMatchObject({ position_side: 'SHORT' });
  },
);
