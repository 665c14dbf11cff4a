/*
 * Describes changes as data for tests: the address of a request, the action that sends it, and a
 * query for the list where its record turns up. A test can drop the response to `path` and then
 * use `list` to see whether the change took place. Cases that work on an existing grid or position
 * read it through `cacheFirst`, so that their address and their action mean the same record; this
 * cache is shared by the module and has to be cleared before each test. For some cases,
 * `createOther` adds a second, different record to the same list.
 */
import { firstValueFrom, type Observable, of } from 'rxjs';
import { vi } from 'vitest';
import { verifyOrder } from '@/account/verification/order/verifyOrder';
import { transferableFundsOf } from '@/bot/change/money/transferableFundsOf';
import { transferFunds } from '@/bot/change/money/transferFunds';
import { startBot } from '@/bot/create/startBot';
import { getCopyBotOrderOperationList } from '@/bot/detail/records/recordRequests';
import { botUrl } from '@/bot/kinds/botPaths';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { changeCard } from '@/card/changeCard';
import { payCardApi } from '@/card/requests';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import type { ChangeOutcome } from '@/change/reportOutcome';
import * as questions from '@/component/alert/showQuestion';
import { DCMV2 } from '@/earn/dual/DCMV2';
import { dualBots } from '@/earn/dual/dualForTests';
import { investDual } from '@/earn/dual/orders/investDual';
import { strategyProducts } from '@/earn/dual/products/fixPrice';
import { startDualBot } from '@/earn/dual/strategies/startDualBot';
import { invest } from '@/earn/money/invest';
import { redeem } from '@/earn/money/redeem';
import { earnProduct } from '@/earn/products/productQueries';
import { getUserStakingHistory } from '@/earn/requests/records';
import { StakingModuleTag } from '@/earn/terms';
import { closeOneClick } from '@/futures/close/closeOneClick';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { createFutureOrder } from '@/futures/open/manual/createFutureOrder';
import { distantOrderForTests } from '@/futures/open/manual/distantOrderForTests';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { openOneClick } from '@/futures/open/oneClick/openOneClick';
import { leverageTiersOf } from '@/futures/pair/leverageTiers';
import { queryFutures } from '@/futures/requests';
import { ExchangeID } from '@/market/catalogue/marketSupport';
import { pairForTests, spotPairForTests } from '@/market/catalogue/pairForTests';
import { toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { day } from '@/network/clock/spans';
import { queries } from '@/network/query/queries';
import { AuthType } from '@/network/request/AuthType';
import { hosts, sendChange, sendQuery } from '@/network/request/requests';
import { ETH_ADDRESS, toToken } from '@/onchain/records/tokens';
import { WalletAccountService } from '@/onchain/requests';
import { runOperation } from '@/onchain/screens/operations/runOperation';
import { packetRecords } from '@/rewards/redPackets/packets';
import { submitPacket } from '@/rewards/screens/redPackets/send/submitPacket';
import { createOneClickSpotOrder } from '@/spot/oneClick/createOneClickSpotOrder';
import { SpotLiteApi } from '@/spot/oneClick/SpotLiteApi';
import { _convertOrderObservable } from '@/spot/orders/orderRequests';
import { placeSpotOrder } from '@/spot/orders/placeSpotOrder';
import { submitOneClickOrder } from '@/spot/screens/page/submitOneClickOrder';
import { submitSpotOrder } from '@/spot/screens/page/submitSpotOrder';
import { submitStopLimit } from '@/spot/screens/page/submitStopLimit';
import { resolveDWCoins } from '@/wallet/coins/chainCoin';
import { convertCoin } from '@/wallet/conversion/conversion';
import { conversionRecords } from '@/wallet/conversion/conversionRecords';
import { transferCoin } from '@/wallet/transfer/transfer';
import { transferRecords } from '@/wallet/transfer/transferRecords';
import { findWithdrawal } from '@/wallet/withdrawal/findWithdrawal';
import { verifyWithdrawal, type Withdrawal } from '@/wallet/withdrawal/withdrawal';

// Changes of all areas that create a record on the server, such as an order or a transfer.

const noop = () => {};
const bitcoin = spotPairForTests;
const perpetual = pairForTests('BTC.PERP/USDT', { precision: 1, amount: 5 });
/**
 * `mayTrade` emits true at once, so no case stops at that check. There is no form behind these
 * orders, hence nothing to clear.
 */
const spotOptions = { askUserToVerify: verifyOrder, mayTrade: () => of(true), clearForm: noop };
/** Flexible savings in USDT. */
const savings = async () => ({
  tag: StakingModuleTag.fmFlexible,
  onOutcome: noop,
  displayedProduct: await queries.fetch(earnProduct(StakingModuleTag.fmFlexible, '201')),
});

/**
 * Resolves with the first value and then unsubscribes. It rejects if the observable fails or
 * completes without a value.
 */
const get = firstValueFrom;
/**
 * Asks for open and for past orders and joins both, so an order is found whether it still waits or
 * was filled at once. Open orders come first in the result.
 */
const spotOrders = async () => {
  const pair = { base: 'BTC', quote: 'USDT' };
  const lists = await Promise.all([true, false].map((isOpen) => get(_convertOrderObservable(pair, isOpen))));
  return lists.flat();
};
/**
 * Only remembers the type. The request is sent when the returned function is called, so
 * `bots('grid_v5')` can serve as a `list` that reads anew each time.
 */
const bots = (type: string) => async () => (await get(queryAllBotOrdersV5({ orderTypes: [type] }))).orders;
const oneClickPositions = async () => get(OneClickAPI.getActiveOrders());
const trades = () => get(OneClickAPI.getHistories({ base: 'BTC.PERP', quote: 'USDT' }));
/**
 * Its code has to match the one that `withdrawals` asks for. With another coin here, the new
 * record would be missing from that list.
 */
const withdrawal: Withdrawal = {
  coin: resolveDWCoins({ name: 'XRP', code: 'XRP_XRP', protocol: 'XRP', fee: '0.2', has_tag: true }),
  amount: '20',
  address: 'rEb8TK3gBgk5auZkwc6sHnwrGVJH8DuaLh',
  memo: '77',
};
const withdrawals = () =>
  sendQuery(
    `${hosts().walletApiHost}/transactions/`,
    { exchange: ExchangeID.VIZEDIR2, code: 'XRP_XRP', tx_type: 'WITHDRAW', start_time: 0, version: 'v2' },
    { authType: AuthType.Spot },
  );
/**
 * Serves the investment and the redemption alike, and asks for product 201, which both of them
 * use.
 */
const stakes = async () =>
  (await get(getUserStakingHistory('201', '', 1, 50, StakingModuleTag.fmFlexible))).records;

/** Confirms all dialogs during the action. */
const withConfirmation = async <Reply>(act: () => Promise<Reply>): Promise<Reply> => {
  // Replaces the function on the module object before `act` starts, so that the first question is
  // already answered with yes.
  const askSpy = vi.spyOn(questions, 'showQuestion').mockReturnValue(of(true));
  // `finally` brings the real dialog back after a rejection too, and passes the result or the
  // error on unchanged.
  return act().finally(() => askSpy.mockRestore());
};

/**
 * The key is the reading function itself, which gives `someGrid` and `somePosition` an entry each.
 */
const cachedResults = new Map<unknown, Promise<unknown>>();
/** Call this before each test. */
export const clearCachedRecords = () => cachedResults.clear();
/** Returns the first result for the rest of the test, like a page that keeps showing the loaded data. */
const cacheFirst =
  <Thing>(read: () => Promise<Thing>) =>
  (): Promise<Thing> => {
    // Stores the promise, not its value. Two callers at the same time therefore share one request:
    // the second finds the promise of the first, even if it is still pending. A failed read stays
    // in the map as well, until the records are cleared.
    const cachedResult = (cachedResults.get(read) as Promise<Thing> | undefined) ?? read();
    cachedResults.set(read, cachedResult);
    return cachedResult;
  };

/** The demo user's existing records, some of which are changed by the tests. */
const someGrid = cacheFirst(async () => {
  // The first call picks the type, the second one sends the request.
  const grids = await bots('grid_v5')();
  // Takes the last grid that counts as running by both fields. Throwing below makes a test without
  // such a grid fail with a clear message instead of an undefined id in an address.
  const grid = grids.findLast(({ isRunning, innerStatus }) => isRunning && innerStatus === 'running');
  if (!grid) throw new Error('No grid runs');
  return grid;
});
const somePosition = cacheFirst(async () => {
  const [position] = await oneClickPositions();
  if (!position) throw new Error('There is no position');
  return position;
});

/**
 * Isn't cached, unlike the grid and the position: each call loads the cards and takes the first
 * active one that the user owns. The action and the list of the card's case both call it, and mean
 * the same card as long as the order and the status of the cards stay the same.
 */
const ownCard = async () => {
  const cards = await get(payCardApi.getCards('VISA').queryFn());
  const card = cards.find(({ is_owner, status }) => is_owner && status === 'ACTIVE');
  if (!card) throw new Error('There is no card');
  return card;
};

/**
 * An address can be a function, because some contain the id of a record that has to be loaded
 * first.
 */
export interface RecordCase {
  /** Path of the request that creates the record, starting with the host's name in `hosts()`. Tests lose its response. */
  path: string | (() => Promise<string>);
  act: () => Promise<ChangeOutcome>;
  /** Loads the records that the request creates. */
  list: () => Promise<readonly unknown[]>;
}

/**
 * The names are also the keys of `createOther`. Both are typed with plain strings, so the compiler
 * doesn't notice if a case is renamed in only one of them.
 */
export const recordCases: Record<string, RecordCase> = {
  'a limit order': {
    // Spot orders are sent to the same path as futures orders.
    path: '/futureApiHostV2/apis/fapi/v2/order',
    // Buys 0.01 BTC at 40000, which makes an order of 0.01 × 40000 = 400 USDT.
    act: () =>
      submitSpotOrder(
        {
          symbol: bitcoin,
          side: 'BUY',
          orderType: 'LIMIT',
          price: '40000',
          amount: '0.01',
          isPostOnly: false,
        },
        spotOptions,
      ),
    list: spotOrders,
  },
  'a purchase at the market': {
    path: '/futureApiHostV2/apis/fapi/v2/order',
    // Without a price, the amount is the money to spend: 100 USDT, not 100 BTC.
    act: () =>
      submitSpotOrder(
        { symbol: bitcoin, side: 'BUY', orderType: 'MARKET', amount: '100', isPostOnly: false },
        spotOptions,
      ),
    list: spotOrders,
  },
  'a spot order with one click': {
    path: '/tradingBotApiHost/spot_lite/',
    act: () =>
      submitOneClickOrder(
        { symbol: bitcoin, side: 'BUY', amount: '100', slippage: '0.005', isAiSlippage: false },
        spotOptions,
      ),
    // Reads the open orders before the history. An order that is completed between the two
    // requests then appears twice rather than not at all.
    list: async () => {
      const replies = [await get(SpotLiteApi.getOrders()), await get(SpotLiteApi.getHistoryOrders())];
      return replies.flatMap(({ rows }) => rows);
    },
  },
  'a stop-limit order': {
    path: '/TRADE_HOST/orders/stop_limit_pro/',
    // This order is created by the host of the trading bots, so its record is listed among the
    // bots under its own type, not among the spot orders.
    act: () =>
      submitStopLimit(
        { symbol: bitcoin, side: 'BUY', trigger: '41000', price: '40000', amount: '0.01' },
        spotOptions,
      ),
    list: bots('stop_limit_pro'),
  },
  'a futures order': {
    path: '/futureApiHostV2/apis/fapi/v2/order',
    act: () =>
      createFutureOrder(distantOrderForTests(perpetual), {
        askUserToVerify: verifyOrder,
        // Answers the question about the price with yes right away, as no dialog can be clicked
        // here.
        confirmPrice: () => ({ about: 'price', ask: () => of(true) }),
        onOutcome: noop,
      }),
    // Unpacks a reply of unknown shape in two steps: first the object, then the list in its
    // `orders`.
    list: async () => toRecordList(toRecordOrEmpty(await get(queryFutures('/orders/active'))).orders),
  },
  'a one-click position': {
    path: '/tradingBotApiHost/futures_lite/',
    act: async () => {
      // Loads the leverage tiers of the pair before the position is opened. The result isn't used
      // here; what counts is that the query has been answered by then. The position puts in 100 of
      // the 1000 available, and with a leverage of 10 it is worth 100 × 10 = 1000 USDT.
      await queries.fetch(leverageTiersOf(perpetual.symbol));
      return openOneClick(
        {
          symbol: perpetual,
          side: 'BUY',
          leverage: 10,
          investInfo: { invest: '100' },
          available: '1000',
          mode: 'Market',
        },
        noop,
      );
    },
    list: oneClickPositions,
  },
  'a new bot': {
    path: '/tradingBotApiHost/grid_v5/',
    act: () =>
      startBot(
        {
          typed: {},
          // Returns the finished parameters, so `typed` can stay empty. In a geometric grid,
          // neighbouring prices differ by a constant factor: 60 rows between 45000 and 90000 lie
          // about 1.2 % apart. The whole investment is in USDT, the part in BTC is zero.
          build: () => ({
            gridProParam: {
              type: 'grid_v5',
              base: 'BTC',
              quote: 'USDT',
              top: '90000',
              bottom: '45000',
              row: 60,
              grid_type: 'geometric',
              trend: 'long',
              earn_coin: 'USDT',
              base_total_investment: '0',
              quote_total_investment: '3000',
            },
          }),
        },
        { kind: { key: 'grid_v5', type: 'grid_v5' } },
      ),
    list: bots('grid_v5'),
  },
  'a transfer': {
    path: '/balanceApiHost/transfer/',
    act: () =>
      transferCoin({ from: 'BOT_ACCOUNT', to: 'TRADER_ACCOUNT', coin: 'USDT', amount: '12.5' }, noop),
    list: async () => (await get(transferRecords())).rows,
  },
  'a transfer from a card': {
    path: '/straitsXHost/card/transfer',
    // The card must be known before the change can start, and the history below is requested for
    // this card alone.
    act: async () =>
      changeCard('moveOut', { card: await ownCard(), coin: 'USDT', amount: '5' }, { onOutcome: noop }),
    list: async () => (await get(payCardApi.getTransferHistory(await ownCard()).queryFn())).rows,
  },
  'a conversion': {
    path: '/velkorSpotApiHost/order/',
    act: () => convertCoin({ base: 'BTC', quote: 'USDT', side: 'buy', amount: '100', price: '100000' }, noop),
    list: async () => toRecordList(toRecordOrEmpty(await get(conversionRecords())).list),
  },
  'an investment': {
    path: '/stakingHost/stake',
    // `savings` loads the product first, since the change expects the one that the user has seen.
    act: async () =>
      invest({
        ...(await savings()),
        lines: [{ product: { product_id: '201', coin: 'USDT' }, amount: '120' }],
      }),
    list: stakes,
  },
  'a redemption': {
    path: '/stakingHost/unstake',
    // Takes out 20 USDT without investing beforehand, so the user must already hold some of this
    // product.
    act: async () =>
      redeem({
        ...(await savings()),
        lines: [{ product: { product_id: '201', coin: 'USDT' }, amount: '20' }],
      }),
    list: stakes,
  },
  'a dual investment': {
    path: '/FM_HOST/dual/invest',
    act: async () => {
      // "USDXO" is the index price in dollars.
      const pair = { base: 'BTC', quote: 'USDXO', currency: 'USDT', dual_type: 'DUAL_CURRENCY' } as const;
      // Product ids aren't fixed here: the last product without the risk flag is taken from the
      // current offer. If all have the flag, the case fails below with a message of its own.
      const product = (await get(DCMV2.queryProductsV2(pair))).findLast(({ is_risk }) => !is_risk);
      if (!product) throw new Error('There is no product');
      return investDual({ product, investTag: 'dualCoin', amount: '100' }, noop);
    },
    list: async () => (await get(DCMV2.queryInvestRecordsV2({ limit: 50 }))).records,
  },
  'a bot of dual investments': {
    path: '/FM_HOST/dual_auto/invest',
    act: async () => {
      const pair = { base: 'BTC', quote: 'USDXO', currency: 'USDT', dual_type: 'DUAL_CURRENCY' } as const;
      // Above the prices of all products, so that none is excluded.
      const inputs = { buyPrice: '1000000' };
      // The same `pair` and `inputs` select the product and, for the inputs, start the bot. If
      // they differed, the bot might be started with a product that doesn't suit it.
      const [product] = await queries.fetch(strategyProducts('cycle_buy', pair, inputs));
      if (!product) throw new Error('There is no product');
      return startDualBot({ kind: 'cycle_buy', product, amount: '100', inputs, reinvests: true }, noop);
    },
    // A stale time of zero makes the query ask the server each time. Otherwise a list loaded
    // before the change could be returned again, without the new bot.
    list: () => queries.fetch({ ...dualBots, staleTime: 0 }),
  },
  'the closing of a one-click position': {
    // For a position with the id 7, this gives `/tradingBotApiHost/futures_lite/7/cancel/`. The
    // action below gets the same position from the cache, even if the list has changed on the
    // server in the meantime.
    path: async () => `/tradingBotApiHost/futures_lite/${(await somePosition()).hm_order_id}/cancel/`,
    // Closing takes the position off the active ones, so the case looks for its record in the
    // history of trades.
    act: async () => closeOneClick(await somePosition(), noop),
    list: trades,
  },
  'a transfer to a bot': {
    // Relies on the cache like the case above: the request of the action has to go to the very
    // grid whose id is in this address.
    path: async () => `/tradingBotApiHost/grid_v5/${(await someGrid()).id}/adjust_params/`,
    act: async () => {
      const grid = await someGrid();
      // Has no value if nothing can be moved for this grid. The case then ends with an error
      // before any request is sent.
      const money = transferableFundsOf(grid);
      if (!money) throw new Error('Its money can not move');
      return transferFunds(
        grid,
        money,
        { direction: 'in', amount: '50' },
        { onAccepted: noop, onOutcome: noop },
      );
    },
    // Only the id and the type of the cached grid are used, and a transfer changes neither. The
    // operations themselves are loaded anew.
    list: async () => {
      const { id, orderType } = await someGrid();
      return toRecordList((await get(getCopyBotOrderOperationList({ orderId: id, orderType }))).results);
    },
  },
  'a red packet': {
    path: '/walletApiHost/red_packet/send',
    // Sending a packet asks for a confirmation, which nobody could give here. The packet splits 10
    // USDT into 5 random shares, 2 USDT on average.
    act: () =>
      withConfirmation(() =>
        submitPacket(
          {
            coin: 'USDT',
            total_amount: '10',
            total_count: 5,
            gift_box_type: 'random',
            expiration_period: day,
            wishing: 'For you',
            invitation_code: '',
          },
          {},
        ),
      ),
    list: async () => toRecordList(toRecordOrEmpty(await get(packetRecords('send', 50))).list),
  },
  'a transfer on the chain': {
    path: '/walletAccountHost/wallet/v1/transfer',
    // The fees belong together: (50000000000 + 2000000000) × 21000 = 1092000000000000 wei, which
    // is the 0.001092 ETH in `fee`. Whoever changes one of them has to work out the total again.
    act: () =>
      withConfirmation(() =>
        runOperation('toExchange', {
          token: toToken({ token_address: ETH_ADDRESS, symbol: 'ETH', decimals: 18 }),
          // 0.001 ETH in wei. The first two fees are in wei per unit of gas, `fee` is the total in ETH.
          amount: '1000000000000000',
          fees: {
            base_fee: '50000000000',
            priority_fee: '2000000000',
            gas_limit: '21000',
            type: 'medium',
            fee: '0.001092',
          },
        }),
      ),
    list: async () => (await get(WalletAccountService.getAssetHistoryList().queryFn())).rows,
  },
  'a withdrawal': {
    path: '/walletApiHost/withdraw/',
    act: () =>
      change({
        lockKey: 'withdrawal',
        kind: 'wallet.withdraw',
        choice: withdrawal,
        precondition: noPrecondition('a test'),
        onOutcome: noop,
        // `chosen` is the `choice` from above. `send` gets two functions: one sends the withdrawal
        // with an id, the other looks for it among the existing ones, given what was sent.
        steps: (chosen, { send }) =>
          send<unknown>(
            (id) => verifyWithdrawal(chosen, id),
            (sent) => findWithdrawal(chosen, sent),
          ),
      }),
    list: async () => toRecordList(toRecordOrEmpty(await get(withdrawals())).transactions),
  },
};

/** Creates a record in the same list as one of the cases, with another amount. */
export const createOther: Partial<Record<keyof typeof recordCases, () => Observable<unknown>>> = {
  'a purchase at the market': () =>
    placeSpotOrder({
      marketParam: { base: 'BTC', quote: 'USDT', side: 'buy', type: 'market', spending: '6' },
    }),
  'a spot order with one click': () =>
    createOneClickSpotOrder(
      { symbol: bitcoin, side: 'BUY', orderType: 'ONE_CLICK', amount: '6', curPrice: 1 },
      { slippage: '0.005' },
    ),
  'a stop-limit order': () => {
    // Trigger and price are the same as in the case of this name; only the amount differs, with
    // 0.0002 instead of 0.01 BTC. That lets a test tell the two records apart.
    const order = { base: 'BTC', quote: 'USDT', symbol: 'BTC/USDT', type: 'limit', side: 'buy' };
    // Goes straight to the address for new bots of this type, without the form's function that the
    // case itself uses.
    return sendChange(
      botUrl('create', 'stop_limit_pro'),
      { ...order, exchange: ExchangeID.VIZEDIR2, stop: '41000', limit: '40000', amount: '0.0002' },
      { signature: true },
    );
  },
  'a futures order': () =>
    postCustomOrder({
      symbol: perpetual.symbol,
      type: 'LIMIT',
      side: 'BUY',
      position_side: 'BOTH',
      price: '30000',
      amount: '0.001',
    }),
  'a one-click position': () =>
    OneClickAPI.createOrder({
      quote: 'USDT',
      hm_order_data: {
        quote_invest: '10',
        portfolio: [{ base: 'BTC.PERP', leverage: '10', side: 'BUY', mode: 'Market' }],
      },
    }),
};
