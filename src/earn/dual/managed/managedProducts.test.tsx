import { firstValueFrom, from, of, switchMap } from 'rxjs';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { OutdatedError } from '@/change/checks';
import * as questions from '@/component/alert/showQuestion';
import { queries } from '@/network/query/queries';
import { Network } from '@/network/request/Network';
import { notifyUserChange } from '@/network/user/userChange';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import { changeManaged } from './changeManaged';
import { DualCoinMgrAPI } from './DualCoinMgrAPI';
import { isOpenForInvestment, managedProducts } from './managedProducts';

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox();
  signInForTests(sandbox.origin, signedIn);
});
afterAll(() => sandbox.close());

test('users without permission can still redeem their managed products', async () => {
  // "managed" products are managed by the exchange, "entrusted" ones by a third party.
  const listed = () => queries.fetch({ ...managedProducts('managed'), staleTime: 0 });
  const [product] = (await listed()).products;
  if (!product) throw new Error('There is no product');
  // The last argument is the success text.
  expect(await changeManaged('invest', product, '200', '')).toMatchObject({ status: 'accepted' });
  await sandbox.simulate('dual/permission', { status: 'REJECTED' });
  const { isPermitted, products } = await listed();
  expect(isPermitted).toBe(false);
  // Without permission, only products with an investment are listed.
  expect(products.map(({ product_id, amount }) => [product_id, amount])).toEqual([
    [product.product_id, '200'],
  ]);
  expect(products.some(isOpenForInvestment)).toBe(false);
  const { records } = await firstValueFrom(DualCoinMgrAPI.investRecords(product.product_id));
  expect(records).toMatchObject([{ coin: 'USDT', amount: '200' }]);
  const [heldProduct = product] = products;
  expect(await changeManaged('redeem', heldProduct, '200', '')).toMatchObject({ status: 'accepted' });
  expect((await listed()).products).toEqual([]);
});

test('an empty permission response keeps the last known permission', async () => {
  await sandbox.simulate('dual/permission', { status: 'ACCEPTED' });
  const listed = () => queries.fetch({ ...managedProducts('entrusted'), staleTime: 0 });
  const listBefore = await listed();
  expect(listBefore).toMatchObject({ isPermitted: true });
  const { get } = Network;
  vi.spyOn(Network, 'get').mockImplementation((request) =>
    request.url.includes('permission') ? of(null as never) : get(request),
  );
  expect(await listed()).toEqual(listBefore);
});

test('a maximum of 0 means no limit', async () => {
  vi.spyOn(Network, 'get').mockReturnValueOnce(of([{ product_id: '1', invest_max: '0' }] as never));
  const [product] = await firstValueFrom(DualCoinMgrAPI.queryProducts());
  expect(product?.invest_max).toBeUndefined();
});

test('invests once, and reports success only if it is certain, although records have no request ids', async () => {
  // Without request ids, only the invested amount can show whether a request has succeeded.
  await sandbox.simulate('own-ids', { areKnown: false });
  const fetchDisplayedProduct = async () => {
    const products = await firstValueFrom(DualCoinMgrAPI.queryProducts());
    const product = products.find(({ product_id }) => product_id === 'managed-btc');
    if (!product) throw new Error('There is no product');
    return product;
  };
  const service = '/FM_HOST/dual/management';

  // The request for 200 never arrives, but another device has just invested the same amount. That isn't taken for its result.
  const displayedProduct = await fetchDisplayedProduct();
  await firstValueFrom(DualCoinMgrAPI.invest(displayedProduct.product_id, '200'));
  await sandbox.simulate('faults', { path: `${service}/invest/`, kind: 'drop', times: 1 });
  expect(await changeManaged('invest', displayedProduct, '200', '')).toMatchObject({ status: 'unknown' });
  expect((await fetchDisplayedProduct()).amount).toBe('200');

  // The displayed rate is higher than the current one: nothing is sent.
  const currentProduct = await fetchDisplayedProduct();
  const outdatedProduct = { ...currentProduct, apr: '0.9' };
  expect(await changeManaged('invest', outdatedProduct, '300', '')).toMatchObject({
    error: new OutdatedError(),
  });

  // The request for 300 succeeds, but its response is lost, and the products can't be loaded any more to find out.
  await sandbox.simulate('faults', { path: `${service}/invest/`, kind: 'lostResponse', times: 1 });
  const { post } = Network;
  vi.spyOn(Network, 'post').mockImplementationOnce((request) =>
    from(sandbox.simulate('faults', { path: `${service}/products/`, kind: 'errorCode' })).pipe(
      switchMap(() => post(request)),
    ),
  );
  expect(await changeManaged('invest', currentProduct, '300', '')).toMatchObject({ status: 'unknown' });
  sandbox.faults.clear();

  // After a restart of the app, the user invests 300 again. The app asks first, as the last request may have succeeded. The user
  // declines, so the product has 500: 200 of the other device, and 300.
  notifyUserChange();
  const askUser = vi.spyOn(questions, 'showQuestion').mockReturnValue(of(false));
  expect(await changeManaged('invest', await fetchDisplayedProduct(), '300', '')).toMatchObject({
    status: 'stopped',
  });
  expect(askUser).toHaveBeenCalledOnce();
  expect((await fetchDisplayedProduct()).amount).toBe('500');
  await sandbox.simulate('own-ids', { areKnown: true });
}, 40_000);
