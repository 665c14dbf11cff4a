import { filter, of, switchMap, take } from 'rxjs';
import { navigate } from '@/base/route/navigation';
import { startTiming } from '@/base/route/navigationTiming';
import { $st } from '@/base/texts/translate';
import { canReverse, reversedGrid } from '@/bot/create/reversedGrid';
import { OrderUtils } from '@/bot/read/botSymbols';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { kindOfOrder } from '@/bot/screens/create/botKinds';
import { AlertOb } from '@/component/alert/AlertOb';
import { TickOnce } from '@/component/choice/TickOnce';
import { LocalStorage } from '@/network/store/LocalStorage';

const openForm = (bot: ExchangeOrder, order: ExchangeOrder, copyType: 'copy_again' | 'reverse') => {
  startTiming();
  navigate('CreateBotDetails', {
    botType: kindOfOrder(bot)?.key,
    params: { type: 'createOrder', value: { order, copyType, copyFrom: bot.id } },
  });
};

/** Whether a bot of this kind can be created now. */
export const canCreateAgain = (bot: ExchangeOrder): boolean => kindOfOrder(bot) !== undefined;

/** A copy of a signal may name the coin alone, though it trades its perpetual: the new one begins with what is traded. */
const asTraded = (bot: ExchangeOrder): ExchangeOrder => {
  const perpetual = OrderUtils.getOrderSymbols(bot).find(({ base }) => base === `${bot.base}.PERP`);
  return perpetual ? { ...bot, base: perpetual.base, symbol: `${perpetual.base}/${bot.quote}` } : bot;
};

/** Opens the form of a new bot with the settings of this one. */
export const createAgain = (bot: ExchangeOrder) => openForm(bot, asTraded(bot), 'copy_again');

const isKnownKey = 'KEY_ORDER_CREATE_REVERSE_TIP_FLAG';

/** Kept at once, whatever is answered then. */
const explainReverse = () =>
  AlertOb({
    title: $st('order_create_reverse'),
    content: $st('order_create_reverse_desc'),
    children: (
      <TickOnce
        label={$st('never_shown_dialog')}
        onChange={(isChecked) => LocalStorage.set(isKnownKey, String(isChecked))}
      />
    ),
    okText: $st('trade_enter'),
  });

/** Opens the form of a futures grid that bets on the other direction. */
export const createReverse = (bot: ExchangeOrder) => {
  if (!canReverse(bot)) return;
  LocalStorage.get(isKnownKey, 'false')
    .pipe(
      take(1),
      switchMap((isKnown) => (isKnown === 'true' ? of(true) : explainReverse())),
      filter(Boolean),
    )
    .subscribe(() => openForm(bot, reversedGrid(bot), 'reverse'));
};
