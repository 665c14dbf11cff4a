import { EMPTY, expand, firstValueFrom, map, type Observable, reduce } from 'rxjs';
import { loadTexts } from '@/base/texts/loadTexts';
import { payCardApi } from '@/card/requests';
import { hasNoCashback } from '@/card/terms';
import type { ListPage } from '@/component/list/usePagedList';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import type { HistoryRecord } from '@/onchain/records/ownWallet';
import { packetRecords, toPacket } from '@/rewards/redPackets/packets';
import { outstandingAmountOf } from '@/rewards/redPackets/packetState';
import { getOpenCardOrders } from '@/wallet/cardPurchase/cardService';
import { AssetAPIImpl } from '@/wallet/coins/assetApi';
import { bankChannels, bankDeposits, canStillArrive } from '@/wallet/fiat/bankTransfers';
import { toListPage } from '@/wallet/history/tokenPage';
import { isPending } from '@/wallet/terms';

/** Money of the user that the exchange's balances don't include, or not yet. Nobody could reach it in a closed account. */
export interface OutstandingMoney {
  kind:
    | 'deposit'
    | 'cardPurchase'
    | 'bankTransfer'
    | 'redPacket'
    | 'tripCashback'
    | 'onchain'
    | 'onchainCashback';
  /** `NaN` if unknown. */
  value: string | number;
  /** Coin or currency of the value. Undefined if unknown. */
  coin: string | undefined;
  /** Set for kinds with several entries. */
  id?: string;
}

/** Rounds dollars to cents, so that no balance appears as 0. */
export const roundUp = (value: number | string) => new SafeDecimal(value).toFixed(2, SafeDecimal.ROUND_UP);

const loadAllPages = <Item>(query: (cursor?: string) => Observable<ListPage<Item>>): Promise<Item[]> =>
  firstValueFrom(
    query().pipe(
      expand(({ next }) => (next ? query(next) : EMPTY)),
      reduce((rows: Item[], page) => [...rows, ...page.rows], []),
    ),
  );

/** Includes deposits that were stopped: they are credited after a check, or when the user has sent the missing details. */
const loadDeposits = async (): Promise<OutstandingMoney[]> => {
  const wallet = new AssetAPIImpl();
  // All coins, from the first deposit on.
  const records = await firstValueFrom(wallet.fetchDepositWithdrawHistoryV2('', 'deposit', 0));
  const deposits = records.filter(isPending);
  const coins = deposits.length ? await firstValueFrom(wallet.requestAllBrokerCoins()) : [];
  return deposits.map(({ id, currency, amount }) => ({
    id,
    kind: 'deposit',
    value: amount,
    coin: coins.find((coin) => coin.currency === currency)?.display_name ?? currency,
  }));
};

const loadCardPurchases = async (): Promise<OutstandingMoney[]> => {
  const orders = await firstValueFrom(getOpenCardOrders());
  return orders.map(({ id, coin, coinAmount = Number.NaN }) => ({
    id,
    kind: 'cardPurchase',
    value: coinAmount,
    coin,
  }));
};

const loadBankTransfers = async (): Promise<OutstandingMoney[]> => {
  // Also of companies that are unavailable where the user is now, as earlier transfers can still arrive.
  const companies = (await queries.fetch(bankChannels)).flatMap(({ company }) => company ?? []);
  const deposits = await Promise.all(
    companies.map((company) => queries.fetch({ ...bankDeposits(company), staleTime: 0 })),
  );
  return deposits
    .flat()
    .filter(canStillArrive)
    .map(({ id, fiatAmount, fiatCoin }) => ({ id, kind: 'bankTransfer', value: fiatAmount, coin: fiatCoin }));
};

/** What nobody has taken from the user's red packets, and comes back when they expire. */
const loadRedPackets = async (): Promise<OutstandingMoney[]> => {
  const packets = await loadAllPages((cursor) =>
    packetRecords('send', 100, cursor).pipe(map(toListPage(toPacket))),
  );
  return packets
    .map((packet) => ({
      id: packet.token,
      kind: 'redPacket' as const,
      value: outstandingAmountOf(packet),
      coin: packet.coin,
    }))
    .filter(({ value }) => value !== '0');
};

/** Cashback is earned when a trip is over, and paid some weeks later. */
const loadTripCashback = async (): Promise<OutstandingMoney[]> => {
  const trips = await loadAllPages(payCardApi.getTripOrders().queryFn);
  return trips
    .filter((trip) => trip.status === 'CONFIRMED' && !hasNoCashback(trip))
    .map(({ order_id, cashback_amount }) => ({
      id: order_id,
      kind: 'tripCashback',
      // 0 until it is calculated.
      value: Number(cashback_amount) || Number.NaN,
      coin: 'USDT',
    }));
};

/** What a pending transaction moves. Approvals move nothing. */
const movedBy = ({ swap, transfer_in, transfer_out }: HistoryRecord) =>
  swap ? { amount: swap.in_amount, token: swap.in_token } : (transfer_out ?? transfer_in);

/** The on-chain wallet. Loaded on demand, as the other account pages don't need its code and texts. */
const loadOnchainMoney = async (): Promise<OutstandingMoney[]> => {
  const [{ TrelmRebateService, WalletAccountService }, { isWaiting }] = await Promise.all([
    import('@/onchain/requests'),
    import('@/onchain/records/ownWallet'),
    loadTexts('onchain'),
  ]);
  const [{ total_usd }, history, cashback, claims] = await Promise.all([
    queries.fetch({ ...WalletAccountService.getWalletInfo(), staleTime: 0 }),
    // Only the latest page, as a wallet's own transactions are executed in order.
    firstValueFrom(WalletAccountService.getAssetHistoryList().queryFn()),
    loadAllPages(TrelmRebateService.getUserTokenList().queryFn),
    firstValueFrom(TrelmRebateService.claimHistoryList().queryFn()),
  ]);
  const claimable = cashback
    .filter(({ claimable_amount }) => Number(claimable_amount) !== 0)
    .reduce((sum, { value_usd }) => sum.plus(value_usd), new SafeDecimal(0));
  return [
    { kind: 'onchain', value: roundUp(total_usd), coin: 'USDT' },
    ...history.rows
      .filter(({ status, tx_type }) => isWaiting(status) && tx_type !== 'approve')
      .map((record) => {
        const { amount = Number.NaN, token } = movedBy(record) ?? {};
        return { id: record.tx_id, kind: 'onchain' as const, value: amount, coin: token?.symbol };
      }),
    { kind: 'onchainCashback', value: roundUp(claimable.toString()), coin: 'USDT' },
    ...claims.rows
      .filter(({ status }) => status === 'pending')
      .map(({ claim_id, amount, symbol }) => ({
        id: claim_id,
        kind: 'onchainCashback' as const,
        value: amount,
        coin: symbol,
      })),
  ];
};

/** Fails if a request fails, as the user could otherwise lose money. */
export const loadOutstandingMoney = async (): Promise<OutstandingMoney[]> => {
  const lists = await Promise.all([
    loadOnchainMoney(),
    loadDeposits(),
    loadCardPurchases(),
    loadBankTransfers(),
    loadRedPackets(),
    loadTripCashback(),
  ]);
  return lists.flat();
};
