import { firstValueFrom, from } from 'rxjs';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { defaultSymbol as symbol } from '@/market/selection/defaultSymbols';
import { lendForTests } from '@/network/dependency/lendForTests';
import { createOrder } from '@/trade_api/bots/createOrder';
import { checkGridOrderCanCreate } from '@/trade_api/forms/gridChecks';
import type { GridForm } from './gridForm';
import { checkMinInvest, queryFeeRate } from './questions';
import { getCreateOrderRequest } from './spotGrid';

let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  lendForTests(sandbox.origin, signedIn);
});
afterEach(() => sandbox.close());

test.each(['gridV3', 'gridV4', 'grid_v5'])(
  'a %s of the least investment starts; one of less is refused',
  async (botType) => {
    const form: GridForm = {
      botType,
      symbol,
      top: '90000',
      bottom: '45000',
      count: '60',
      gridType: 'geometric',
      trend: 'long',
      earnCoin: 'USDT',
      invest: '',
      currentPrice: '70000',
    };
    const feeRate = await firstValueFrom(from(queryFeeRate(symbol).ask()));
    expect(Number(feeRate)).toBeGreaterThan(0);
    const least = await firstValueFrom(from(checkMinInvest(form, feeRate).ask()));
    const start = (invest: string) =>
      firstValueFrom(createOrder({ gridProParam: getCreateOrderRequest({ ...form, invest }) }));
    expect(await start(String(least))).toMatchObject({ orderType: botType });

    // What is named has 5 % of room above what the server takes.
    const tooLittle = (Number(least) / 1.06).toFixed(2);
    await expect(start(tooLittle)).rejects.toMatchObject({ message: expect.stringContaining('at least') });
    const request = getCreateOrderRequest({ ...form, invest: tooLittle });
    const verdict = checkGridOrderCanCreate({
      ...request,
      hm_order_type: botType,
      symbol,
      market: 'velkor.v2',
    });
    expect(await firstValueFrom(verdict)).toMatchObject({ result: false, reason: 'INSUFFICIENT_INVEST' });
  },
);
