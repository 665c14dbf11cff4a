import { firstValueFrom, from, map } from 'rxjs';
import { loadTexts } from '@/base/texts/loadTexts';
import { hasNoCashback } from '@/card/benefitTerms';
import { payCardApi } from '@/card/requests';
import { pagesUntil } from '@/network/query/pagesUntil';
import { queries } from '@/network/query/queries';
import { packetRecords, toPacket } from '@/rewards/redPackets/packets';
import { outstandingAmountOf } from '@/rewards/redPackets/packetState';
import { getOpenCardOrders } from '@/wallet/cardPurchase/cardService';
import { AssetAPIImpl } from '@/wallet/coins/assetApi';
import { bankChannels, bankDeposits, canStillArrive } from '@/wallet/fiat/bankTransfers';
import { toListPage } from '@/wallet/history/tokenPage';
import { isPending } from '@/wallet/history/transaction';

/** Money of the user that the exchange's balances don't include, or not yet. It would be lost with the account. */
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
    // Without `queries`, which repeats failed requests: the page already repeats the whole load.
    companies.map((company) => firstValueFrom(from(bankDeposits(company).queryFn()))),
  );
  return deposits
    .flat()
    .filter(canStillArrive)
    .map(({ id, fiatAmount, fiatCoin }) => ({ id, kind: 'bankTransfer', value: fiatAmount, coin: fiatCoin }));
};

/** The unclaimed part of the user's red packets, which is refunded when they expire. */
const loadRedPackets = async (): Promise<OutstandingMoney[]> => {
  const packets = await firstValueFrom(
    pagesUntil((cursor) => packetRecords('send', 100, cursor).pipe(map(toListPage(toPacket)))),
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
  const trips = await firstValueFrom(pagesUntil(payCardApi.getTripOrders().queryFn));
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

/** The on-chain wallet. Loaded on demand, as the other account pages don't need its code and texts. */
const loadOnchainMoney = async (): Promise<OutstandingMoney[]> => {
  const [{ onchainMoney }] = await Promise.all([import('@/onchain/onchainMoney'), loadTexts('onchain')]);
  return onchainMoney();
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
