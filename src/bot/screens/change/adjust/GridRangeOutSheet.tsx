/*
 * Shows the range of a spot grid beside the current price and offers two ways on: adjust the range
 * or close the bot. The sheet changes nothing itself, but hands the order to the flow that the
 * user picks. Without a running grid, the range row has no value, while both options stay
 * available.
 */
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { runningGridOf } from '@/bot/grid/runningGrid';
import { closeBot } from '@/bot/screens/change/close/closeBot';
import type { BotFormProps } from '@/bot/screens/change/openBotSheet';
import { showSpotAdjust } from '@/bot/screens/change/openers';
import { currentPriceRow } from '@/bot/screens/components/currentPriceRow';
import { botRangeText } from '@/bot/screens/components/rangeText';
import { VerticalStack } from '@/bot/screens/components/VerticalStack';
import { botNameOf } from '@/bot/views/botName';
import { Options } from '@/component/choice/Options';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';

/** Options for a spot grid whose range the price has left. */
const GridRangeOutSheet = ({ order, onDone }: BotFormProps) => {
  const st = useStr();
  const num = useNum();
  const symbol = useSymbolWithDefault(order.symbol);
  const grid = runningGridOf(order);
  // The keys must match those of the options below, as the chosen key directly selects the
  // handler.
  const optionHandlers = {
    adjust: () => showSpotAdjust(order),
    close: () => closeBot(order),
  };
  return (
    <SheetFrame title={botNameOf(order)} onClose={onDone}>
      <VerticalStack>
        <ParamsList
          data={[
            {
              title: st('bot_grid_confirm_range'),
              value: grid && botRangeText(order, num, symbol, grid.low, grid.high),
            },
            currentPriceRow(order, symbol),
          ]}
        />
        <Options
          options={[
            { key: 'adjust', title: st('running_adjust_title') },
            { key: 'close', title: st('bot_close_confirm') },
          ]}
          onChoose={(key) => {
            // This sheet finishes before the chosen flow starts, so that flow doesn't begin while
            // this one is still waiting for a choice.
            onDone();
            optionHandlers[key]();
          }}
        />
      </VerticalStack>
    </SheetFrame>
  );
};
export default GridRangeOutSheet;
