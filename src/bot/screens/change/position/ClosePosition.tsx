import { $st, useStr } from '@/base/texts/translate';
import { amountFigure, priceFigure } from '@/bot/card/figureTexts';
import { botLockKey } from '@/bot/change/changeBot';
import { closePosition } from '@/bot/change/position/closePosition';
import { type OpenPosition, positionProfitOf } from '@/bot/detail/openPosition';
import { isFuturesCopy } from '@/bot/read/smartCopyRecord';
import { ChangeSheet } from '@/bot/screens/change/ChangeSheet';
import type { BotFormProps } from '@/bot/screens/change/openBotSheet';
import { currentPriceRow } from '@/bot/screens/components/currentPriceRow';
import { Notes } from '@/bot/screens/components/Notes';
import { useBotPosition } from '@/bot/screens/detail/report/useBotPosition';
import { useBusy } from '@/change/busy';
import { reportOutcome } from '@/change/reportOutcome';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';

/**
 * For bots that copy the trading signals of an expert: each signal opens or closes a position. With this sheet, the user closes the
 * position before the next signal does. `seen` is the position that was displayed when the sheet opened.
 */
const ClosePosition = ({ order, onDone, seen }: BotFormProps & { seen: OpenPosition }) => {
  const st = useStr();
  // The sheet is visible as long as it exists.
  const { position: latest, isKnown } = useBotPosition(order, { isVisible: true, selected: seen });
  const isBusy = useBusy(botLockKey(order));
  const symbol = useSymbolWithDefault(`${seen.base}/${seen.quote}`);
  const position = latest ?? seen;
  // If the user is closing the position, the form stays until the response arrives.
  const wasClosedBySignal = latest === undefined && isKnown && !isBusy;
  if (wasClosedBySignal)
    return (
      <SheetFrame title={st('bot_close_position')} actions={[{ text: st('got_it_title'), onPress: onDone }]}>
        {st('bot_close_position_gone')}
      </SheetFrame>
    );
  const { base, average } = position;
  // The first argument is the title, which is not used here.
  const size = amountFigure('', Math.abs(position.amount), base);
  const amount = `${size.value} ${size.unit}`;
  const profit = positionProfitOf(position, st('bot_card_floating'));
  const isSpot = !isFuturesCopy(order.exchangeSCOrder);
  return (
    <ChangeSheet
      {...{ order, onDone }}
      title={st('bot_close_position')}
      action={st(isSpot ? 'bot_sell_now_button' : 'bot_close_position_button', { amount })}
      isDisabled={Number.isNaN(position.amount)}
      onSend={() => closePosition(order, position, reportOutcome($st('bot_close_position_done')))}
    >
      <ParamsList
        data={[
          { title: st('order_average_cost'), value: priceFigure('', average, position).value },
          currentPriceRow(position, symbol),
          {
            title: profit.title,
            value: `${profit.value} ${profit.unit}`,
            tone: profit.tone === 'plain' ? undefined : profit.tone,
          },
        ]}
      />
      <Notes notes={[{ text: st('bot_close_position_text') }]} />
    </ChangeSheet>
  );
};
export default ClosePosition;
