import { useStr } from '@/base/texts/translate';
import { botData } from '@/bot/card/botState';
import { amountFigure, investmentFigure } from '@/bot/card/figureTexts';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { CardFigures } from '@/bot/screens/card/CardFigures';
import { coinName } from '@/market/pair/coinName';
import { defineRecord, id, list, numbersOrNaN } from '@/network/answer/fields';
import { RecordsHeader } from './RecordsHeader';

const readPlan = defineRecord({
  ...numbersOrNaN('totalInvest'),
  coins: list(defineRecord({ base: id(), ...numbersOrNaN('currentBaseAmount') })),
});

/** Investment of a recurring purchase with staking (`enhanced_aip`), and the coins bought so far, which earn rewards. */
export const StakedCoins = ({ bot }: { bot: ExchangeOrder }) => {
  const st = useStr();
  const { totalInvest, coins } = readPlan(botData(bot));
  return (
    <RecordsHeader
      title={st('bot_records_staking')}
      // The investment is among the figures below.
      total={null}
    >
      <CardFigures
        figures={[
          investmentFigure(totalInvest, bot.quote),
          ...coins.map(({ base, currentBaseAmount }) =>
            amountFigure(st('bot_detail_held', { coin: coinName(base) }), currentBaseAmount, base),
          ),
        ]}
      />
    </RecordsHeader>
  );
};
