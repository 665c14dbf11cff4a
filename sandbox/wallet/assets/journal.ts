import { structuredLoan } from '../../earn/lending/lendingKind';
import { isSpot } from '../../exchange/balances/spotRows';
import type { Kind } from '../../exchange/bots/bot';
import type { Exchange } from '../../exchange/exchange';
import { userOf } from '../../exchange/futures/position';
import { type Entry, house } from '../../exchange/ledger';
import { type Money, textOf } from '../../exchange/money';
import { pageOf as cutPage } from '../../exchange/pages';

/** What moves coins of the spot account, by what the ledger calls it. All else is "other". */
const kinds = {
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
  list: [...Object.entries(kinds), ['other', 'Other']].map(([biz_type, name]) => ({ biz_type, name })),
};

interface Filter {
  coin?: string;
  biz_type?: string;
  start_time?: string;
  end_time?: string;
}

/** By what a move is known. Bots and earn products name theirs in ways of their own. */
const kindOf = ({ why, from, to }: Entry, { isOut, holder }: { isOut?: boolean; holder?: Kind }) => {
  // What reaches another user as a deposit has been withdrawn here.
  if (why === 'deposit' && isOut) return 'withdrawal';
  const isIn = to.includes('/holding/');
  // A share of profits comes from somebody else's bot: it is no change of one's own.
  if (why === 'profit_share' || (!isIn && !from.includes('/holding/'))) return why in kinds ? why : 'other';
  if (holder === structuredLoan) return 'loan';
  if (holder?.isOrder) return 'trade';
  if (holder?.isBot === false) return isIn ? 'earn_invest' : 'earn_redeem';
  return isIn ? 'invest' : 'return';
};

/** What has come to a user's spot coins and gone from them, the newest first, each with what was there afterwards. */
export const journalOf = ({ ledger, holdings }: Exchange, userId: string, filter: Filter) => {
  const { coin: asked, biz_type, start_time = 0, end_time = Infinity } = filter;
  const balances = new Map<string, Money>();
  const holders = new Map(holdings.of(userId).map(({ ledgerAccount, kind }) => [ledgerAccount, kind]));
  const entries = ledger.journal.flatMap((entry, place) => {
    const { time, from, to, coin, amount, of } = entry;
    const [isOut, isIn] = [from, to].map(
      (ledgerAccount) => userOf(ledgerAccount) === userId && isSpot(ledgerAccount),
    );
    if (isOut === isIn) return [];
    const change = isIn ? amount : -amount;
    const balance = (balances.get(coin) ?? 0n) + change;
    balances.set(coin, balance);
    return [
      {
        id: String(place + 1),
        time,
        coin,
        biz_type: kindOf(entry, { isOut, holder: holders.get(from) ?? holders.get(to) }),
        amount: textOf(change),
        balance: textOf(balance),
        is_outside: from === house || to === house,
        related_id: of ?? '',
      },
    ];
  });
  return entries
    .filter((entry) => !asked || entry.coin === asked)
    .filter((entry) => !biz_type || biz_type.split(',').includes(entry.biz_type))
    .filter(({ time }) => time >= Number(start_time) && time <= Number(end_time))
    .toReversed();
};

/** A page of a list; its token is the place at which it begins. */
export const pageOf = <Item>(
  items: readonly Item[],
  { page_token, limit }: Partial<Record<string, string>>,
) => {
  const page = cutPage(items, { page_token, limit: Math.min(Number(limit) || 50, 100) });
  return { list: page.results, page_token: page.next_page_token ?? '' };
};
