import { filter, of, switchMap, take } from 'rxjs';
import { navigate } from '@/base/route/navigation';
import { startTiming } from '@/base/route/navigationTiming';
import { LocalStorage } from '@/base/store/LocalStorage';
import { $st } from '@/base/texts/translate';
import { areRangesHidden } from '@/bot/card/pageOfBot';
import { canReverse, reversedGrid } from '@/bot/create/reversedGrid';
import { createFromSeed } from '@/bot/create/seed';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { kindOfOrder } from '@/bot/screens/create/botKinds';
import { AlertOb } from '@/component/alert/AlertOb';
import { UncontrolledCheckbox } from '@/component/choice/UncontrolledCheckbox';

/** Opens the form for the kind of `order`, with its settings. They are those of `bot`, or derived from them. */
const openForm = (bot: ExchangeOrder, order: ExchangeOrder, copyType: 'copy_again' | 'reverse') => {
  // Measures how long the form takes to open.
  startTiming();
  navigate('CreateBotDetails', {
    // The reverse of a hedged grid is a regular one, whose form has both directions.
    botType: kindOfOrder(order)?.key,
    params: createFromSeed({ order, copyType, copyFrom: bot.id }),
  });
};

/**
 * Returns false if bots of this kind can no longer be created, for grids whose direction is unknown, and for copies whose leader
 * hides the settings: the form would open without them.
 */
export const canCreateAgain = (bot: ExchangeOrder): boolean =>
  kindOfOrder(bot) !== undefined && !bot.exchangeGridV4FuturesOrder?.isTrendUnknown && !areRangesHidden(bot);

/** Opens the form with the settings of this bot. */
export const createAgain = (bot: ExchangeOrder) => openForm(bot, bot, 'copy_again');

const isHintHiddenKey = 'KEY_ORDER_CREATE_REVERSE_TIP_FLAG';

/** The checkbox is stored immediately, even if the user cancels. */
const explainReverse = () =>
  AlertOb({
    title: $st('order_create_reverse'),
    content: $st('order_create_reverse_desc'),
    children: (
      <UncontrolledCheckbox
        label={$st('never_shown_dialog')}
        onChange={(isChecked) => LocalStorage.set(isHintHiddenKey, String(isChecked))}
      />
    ),
    okText: $st('trade_enter'),
  });

/** Opens the form for a futures grid in the opposite direction. */
export const createReverse = (bot: ExchangeOrder) => {
  if (!canReverse(bot)) return;
  LocalStorage.get(isHintHiddenKey, 'false')
    .pipe(
      take(1),
      switchMap((isHintHidden) => (isHintHidden === 'true' ? of(true) : explainReverse())),
      filter(Boolean),
    )
    .subscribe(() => openForm(bot, reversedGrid(bot), 'reverse'));
};
