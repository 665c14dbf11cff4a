/*
 * Checks what the request functions hand to `Network` and what they make of its answers, without a
 * server. Before each test, `Network.get` and `Network.post` are replaced by the two mocks, so a
 * test first sets the answer, then subscribes through `firstValueFrom`, and only then looks at the
 * recorded call or the converted result.
 */
import { firstValueFrom, type Observable, of } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import * as spare from '@/earn/spare/requests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import * as ofCoupons from './coupons';
import * as ofHoldings from './holdings';
import * as ofProducts from './products';
import * as ofRecords from './records';

/**
 * Merges the modules so that tests can call any request by name. If two of them export the same
 * name, the later spread wins, so `spare` has precedence.
 */
const service = { ...ofProducts, ...ofHoldings, ...ofRecords, ...ofCoupons, ...spare };

const get = vi.fn<typeof Network.get>();
const post = vi.fn<typeof Network.post>();
beforeEach(() => {
  setDependenciesForTests('http://localhost');
  // Drops the calls recorded by earlier tests. The table test below reads `calls[0]`, which would
  // otherwise be the request of its first case.
  get.mockClear();
  vi.spyOn(Network, 'get').mockImplementation(get);
  vi.spyOn(Network, 'post').mockImplementation(post);
});

const guest = { authType: AuthType.None };
const user = { authType: AuthType.Access };

// Each case holds a function instead of a finished request. The table is built while the file
// loads, before `beforeEach` sets the dependencies, and the request functions look up their host
// as soon as they are called.
test.each<[() => Observable<unknown>, object, object]>([
  [() => service.getProductList('fmFlexible'), { module_tag: 'fmFlexible' }, user],
  [() => service.getProductList(), {}, user],
  [() => service.getProductList('staking', [], false), { module_tag: 'staking' }, guest],
  // By default, this request has an empty `visibilitys`, which excludes products that have one. `[]` omits the field.
  [
    () => service.getCompositeProductList('7'),
    { product_id: '7', module_tag: 'fsArbitrageV2', visibilitys: '' },
    user,
  ],
  [
    () => service.getCompositeProductList('7', 'fsArbitrageV2', []),
    { product_id: '7', module_tag: 'fsArbitrageV2' },
    user,
  ],
  [
    () => service.getUserStakingProfitHistory('7'),
    { product_id: 7, op_type: '', page_no: 1, page_size: 10, module_tag: 'staking', from: '', to: '' },
    user,
  ],
  [
    () => service.getInvestPortfolioRebalancing('7'),
    { product_id: '7', latest: true, module_tag: 'fsArbitrageV2' },
    user,
  ],
])('sends the parameters of request %#', async (request, data, options) => {
  get.mockReturnValue(of([]));
  await firstValueFrom(request());
  // `toEqual` fails on a field too many, so an empty `visibilitys` and a missing one count as
  // different here. It does treat a field that is `undefined` as missing.
  expect(get.mock.calls[0]?.[0]).toEqual({ url: expect.any(String), data, ...options });
});

test('sends product ids in reverse order, and a single coupon state in its own field', async () => {
  get.mockReturnValue(of({ records: null, pagination: { cur_page: 1, total_rows: 0 } }));
  // Returns the data of the latest call, as this test sends several requests. Await each one
  // before starting the next, or the data could belong to another request.
  const requestSentBy = async (request: Observable<unknown>) => {
    await firstValueFrom(request);
    return get.mock.lastCall?.[0].data;
  };
  // The server expects this order, and a comma after each id.
  expect(await requestSentBy(service.getFsaBalanceBatch(['11', '12']))).toMatchObject({
    product_ids: '12,11,',
  });
  const coupons = (...states: ('using' | 'settling')[]) =>
    requestSentBy(service.getFsaBonusCouponList(1, 10, { states }));
  // Without a state both fields are still sent, as empty text. One state fills only
  // `business_state`, and two move to `business_states`, joined by a comma.
  expect(await coupons()).toMatchObject({ business_state: '', business_states: '', order: 'desc' });
  expect(await coupons('using')).toMatchObject({ business_state: 'using', business_states: '' });
  expect(await coupons('using', 'settling')).toMatchObject({
    business_state: '',
    business_states: 'using,settling',
  });
});

test('converts ids to strings and removes null values in nested records', async () => {
  // The same record serves as the product and as its own part, so the nested copy has to come out
  // just like the outer one: 12 becomes "12", "0" becomes 0, and the null `max_amount` is gone.
  const part = { product_id: 12, product_name: 'BTC', coin: 'USDT', max_amount: null, lock_days: '0' };
  get.mockReturnValue(of([{ ...part, composite_products: [part], attributes: ['newUser'] }]));
  const tidied = { product_id: '12', product_name: 'BTC', coin: 'USDT', lock_days: 0 };
  expect(await firstValueFrom(service.getProductList())).toEqual([
    { ...tidied, composite_products: [tidied], attributes: ['newUser'] },
  ]);
});

test('applies a coupon with a request id, and returns the changed coupons', async () => {
  post.mockReturnValue(of([{ txid: 5, product_id: 7 }]));
  expect(await firstValueFrom(service.applyFsaBonusCoupon('5', 'id-1', '7'))).toMatchObject([
    { txid: '5', product_id: '7' },
  ]);
  // The body is compared as JSON text, so the order of its keys matters. "id-1" has to appear
  // twice, as `unique_id` in the body and as `once` in the options.
  expect(post.mock.calls[0]?.[0]).toMatchObject({
    data: '[{"unique_id":"id-1","txid":"5","target_product_id":"7"}]',
    once: 'id-1',
  });
});
