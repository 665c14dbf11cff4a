import { firstValueFrom } from 'rxjs';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { queries } from '@/network/query/queries';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import { changeManaged } from './changeManaged';
import { DualCoinMgrAPI } from './DualCoinMgrAPI';
import { managedProducts, takesMoney } from './managedProducts';

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox();
  signInForTests(sandbox.origin, signedIn);
});
afterAll(() => sandbox.close());

test('who is no longer permitted still reaches the money in a managed product', async () => {
  const listed = () => queries.fetch({ ...managedProducts('managed'), freshFor: 0 });
  const [product] = (await listed()).products;
  if (!product) throw new Error('There is no product');
  expect(await changeManaged('invest', product, '200', '')).toMatchObject({ end: 'accepted' });
  await sandbox.turn('dual/permission', { status: 'REJECTED' });
  const { isPermitted, products } = await listed();
  expect(isPermitted).toBe(false);
  expect(products.map(({ product_id, amount }) => [product_id, amount])).toEqual([
    [product.product_id, '200'],
  ]);
  expect(products.some(takesMoney)).toBe(false);
  const { records } = await firstValueFrom(DualCoinMgrAPI.investRecords(product.product_id));
  expect(records).toMatchObject([{ coin: 'USDT', amount: '200' }]);
  const [held = product] = products;
  expect(await changeManaged('redeem', held, '200', '')).toMatchObject({ end: 'accepted' });
  expect((await listed()).products).toEqual([]);
});
