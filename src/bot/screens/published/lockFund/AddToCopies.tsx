/*
 * Offers a button that adds money to the user's copies of a bot. `ownCopies` supplies the ids,
 * `fundableCopies` looks up the orders behind them and keeps those with an "add" action, and a
 * press runs that action at once or lets the user pick a copy first.
 */
import Copy from 'lucide-react-native/icons/copy';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { usePageActive } from '@/base/activity/usePageActive';
import { $num } from '@/base/texts/numbers';
import { $st, useStr } from '@/base/texts/translate';
import { transferableFundsOf } from '@/bot/change/money/transferableFundsOf';
import { botOrders } from '@/bot/live/botOrders';
import { ownCopies } from '@/bot/published/ownCopies';
import type { BotReference } from '@/bot/published/publishedBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { botActionsFor } from '@/bot/screens/change/actions/botActionsFor';
import { VButton } from '@/component/button/VButton';
import { showActions } from '@/component/sheet/showActions';
import { coinName } from '@/market/pair/coinName';
import { DateUtils } from '@/network/date/DateUtils';
import { balanceFormat } from '@/network/number/moneyFormat';
import { useQuery } from '@/network/query/useQuery';

/** The user's copies that accept more money, with the action to add it. */
const fundableCopies = (ids: readonly string[]) =>
  ids.flatMap((id) => {
    // `ownCopies` returns the ids, and stores the copies in `botOrders`.
    const copy = botOrders.get(id);
    // Whether a copy accepts money is decided by its list of actions, so this button follows the
    // same rule as the other places that use `botActionsFor`.
    const add = copy && botActionsFor(copy).find(({ key }) => key === 'add');
    // An empty array makes `flatMap` drop the id, be it that the copy isn't stored or that it has
    // no such action.
    return add ? [{ copy, run: () => add.run(copy) }] : [];
  });

const nameOf = (copy: ExchangeOrder) => {
  const invested = transferableFundsOf(copy)?.invested;
  // Several copies of one bot can look alike, so the invested sum and the time help to tell them
  // apart. An empty custom name is filtered out, and leaves no stray separator.
  return [
    copy.customize_name,
    $num(invested, { ...balanceFormat(invested, copy.quote), pad: false, coin: coinName(copy.quote) }),
    DateUtils.dateFormatter(copy.timestamp, 'YEAR_MINUTE'),
  ]
    .filter(Boolean)
    .join(' · ');
};

/** Adds money to an existing copy, after a selection if there are several. Renders nothing without copies. */
export default function AddToCopies({ bot }: { bot: BotReference }) {
  const st = useStr();
  const userId = useAccountInfoUserId();
  const isActive = usePageActive();
  // Guests have no copies to ask for, and an inactive page doesn't load. Until data arrives, `ids`
  // is empty and no button appears.
  const { data: ids = [] } = useQuery({ ...ownCopies(bot), enabled: isActive && userId !== undefined });
  const add = () => {
    // Looked up again on the press, as `botOrders` may have changed since the last render.
    const copies = fundableCopies(ids);
    if (copies.length === 1) return copies[0]?.run();
    showActions(
      $st('lock_fund_add_to'),
      copies.map(({ copy, run }) => ({ key: copy.id, title: nameOf(copy), icon: Copy, run })),
    );
  };
  return fundableCopies(ids).length > 0 && <VButton text={st('bot_money_add')} onPress={add} />;
}
