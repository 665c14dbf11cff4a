/*
 * Shows the current price and, where it is known, what the bot has earned in total, and sends the
 * sale once the user confirms. `ChangeSheet` receives the texts, the rows and the request from
 * here. `coinsToSell` supplies both the amount on the button and the condition that disables it,
 * so the two agree. As the condition is written as "not above zero", it also covers an amount that
 * is not a number.
 */
import { useStr } from '@/base/texts/translate';
import { amountFigure } from '@/bot/card/figureTexts';
import { totalFigure } from '@/bot/card/totalFigures';
import { coinsToSell, sellNow } from '@/bot/change/close/sellNow';
import { useBotWithProfit } from '@/bot/live/botsWithProfit';
import { ChangeSheet } from '@/bot/screens/change/ChangeSheet';
import type { BotFormProps } from '@/bot/screens/change/openBotSheet';
import { currentPriceRow } from '@/bot/screens/components/currentPriceRow';
import { Notes } from '@/bot/screens/components/Notes';
import { ParamsList } from '@/component/row/ParamsList';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';

/** Sells the coins of a trailing take-profit or a smart trade immediately, instead of waiting for its price. */
const SellNow = ({ order, onDone }: BotFormProps) => {
  const st = useStr();
  const symbol = useSymbolWithDefault(order.symbol);
  // The first argument is the title, which is not used here.
  const { value, unit } = amountFigure('', coinsToSell(order), order.base);
  // Can be undefined. Then the row with the total is left out, but the sale remains possible, as
  // it needs only `order`.
  const bot = useBotWithProfit(order.id);
  const total = bot && totalFigure(bot);
  return (
    <ChangeSheet
      {...{ order, onDone }}
      title={st('bot_sell_now')}
      action={st('bot_sell_now_button', { amount: `${value} ${unit}` })}
      isDisabled={!(coinsToSell(order) > 0)}
      onSend={() => sellNow(order)}
    >
      <ParamsList
        data={[
          currentPriceRow(order, symbol),
          ...(total
            ? [
                {
                  title: st('bot_stop_earned'),
                  value: `${total.value} ${total.unit ?? ''}`,
                  tone: total.tone === 'plain' ? undefined : total.tone,
                },
              ]
            : []),
        ]}
      />
      <Notes notes={[{ text: st('bot_sell_now_note') }]} />
    </ChangeSheet>
  );
};
export default SellNow;
