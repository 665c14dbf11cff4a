// Simulates the journal of the spot account.

import { structuredLoan } from '../../earn/lending/lendingKind';
import { isSpot } from '../../exchange/balances/spotRows';
import type { Kind } from '../../exchange/bots/bot';
import type { Exchange } from '../../exchange/exchange';
import { userOf } from '../../exchange/futures/position';
import { type Entry, houseAccount } from '../../exchange/ledger';
import { formatMoney, type Money } from '../../exchange/money';
import { pageOf as cutPage } from '../../exchange/pages';

/** Names of journal entries by type: `why` in the ledger, or a type that `typeOf` returns instead. All others are "other". */
const typeNames = {
  init: 'First balance',
  deposit: 'Deposit',
  withdrawal: 'Withdrawal',
  withdrawal_fee: 'Withdrawal fee',
  transfer: 'Transfer',
  trade: 'Trade',
  fee: 'Trading fee',
  convert: 'Conversion',
  invest: 'Put into a bot',
  return: 'Back from a bot',
  position_invest: 'Put into a position',
  position_return: 'Back from a position',
  profit_share: 'Share of a follower’s profit',
  prize: 'Prize',
  grant: 'Paid by the exchange',
  rebate: 'Rebate for a friend’s fees',
  cashback: 'Part of a fee that came back',
  purchase: 'Purchase',
  packet_send: 'Red packet sent',
  packet_receive: 'Red packet opened',
  packet_return: 'Back from a red packet',
  earn_invest: 'Put into earn',
  earn_redeem: 'Back from earn',
  earn_claim: 'Earn profit',
  loan: 'Loan',
  card_in: 'Put onto a card',
  card_out: 'Back from a card',
} as const;
export const businessTypes = {
  list: [...Object.entries(typeNames), ['other', 'Other']].map(([biz_type, name]) => ({ biz_type, name })),
};

interface Filter {
  coin?: string;
  biz_type?: string;
  start_time?: string;
  end_time?: string;
}

/** Type of an entry. For bots and earn products, it depends on `holder`, the product that the coins come from or go to. */
const typeOf = (
  { why, from, to }: Entry,
  { isFromSpot, holder }: { isFromSpot: boolean; holder?: Kind },
): string => {
  // Transfers to other users are deposits in the ledger.
  if (why === 'deposit' && isFromSpot) return 'withdrawal';
  // Profit shares come from bots of other users, so they don't count as transfers from a bot.
  if (why === 'profit_share') return why;
  const isToHolder = to.includes('/holding/');
  const isFromHolder = from.includes('/holding/');
  if (!isToHolder && !isFromHolder) return why in typeNames ? why : 'other';
  if (holder === structuredLoan) return 'loan';
  if (holder?.isOrder) return 'trade';
  if (holder?.isBot === false) return isToHolder ? 'earn_invest' : 'earn_redeem';
  if (holder?.type === 'futures_lite') return isToHolder ? 'position_invest' : 'position_return';
  return isToHolder ? 'invest' : 'return';
};

/** Journal of a user's spot account, the newest entry first, with the balance after each entry. */
export const journalOf = ({ ledger, holdings }: Exchange, userId: string, filter: Filter) => {
  const { coin: requestedCoin, biz_type, start_time = 0, end_time = Infinity } = filter;
  const balances = new Map<string, Money>();
  const kindByAccount = new Map(holdings.of(userId).map(({ ledgerAccount, kind }) => [ledgerAccount, kind]));
  const isOwnSpot = (ledgerAccount: string) => userOf(ledgerAccount) === userId && isSpot(ledgerAccount);
  const entries = ledger.journal.flatMap((entry, index) => {
    const { time, from, to, coin, amount, of } = entry;
    const isFromSpot = isOwnSpot(from);
    const isToSpot = isOwnSpot(to);
    // Entries of other accounts, and those within the spot account, such as frozen coins.
    if (isFromSpot === isToSpot) return [];
    const change = isToSpot ? amount : -amount;
    const balance = (balances.get(coin) ?? 0n) + change;
    balances.set(coin, balance);
    return [
      {
        id: String(index + 1),
        time,
        coin,
        biz_type: typeOf(entry, { isFromSpot, holder: kindByAccount.get(from) ?? kindByAccount.get(to) }),
        amount: formatMoney(change),
        balance: formatMoney(balance),
        is_outside: from === houseAccount || to === houseAccount,
        // `of` is the id of the order, bot or transfer that has caused the entry.
        related_id: of ?? '',
      },
    ];
  });
  return entries
    .filter((entry) => !requestedCoin || entry.coin === requestedCoin)
    .filter((entry) => !biz_type || biz_type.split(',').includes(entry.biz_type))
    .filter(({ time }) => time >= Number(start_time) && time <= Number(end_time))
    .toReversed();
};

/** Returns one page. The token is the index of its first entry. */
export const pageOf = <Item>(
  items: readonly Item[],
  { page_token, limit }: Partial<Record<string, string>>,
) => {
  const page = cutPage(items, { page_token, limit: Math.min(Number(limit) || 50, 100) });
  return { list: page.results, page_token: page.next_page_token ?? '' };
};
