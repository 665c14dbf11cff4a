import { useStr } from '@/base/texts/translate';
import { botData } from '@/bot/card/botState';
import { amountFigure, investmentFigure } from '@/bot/card/figureTexts';
import { coinsOfPlan } from '@/bot/detail/balances';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { CardFigures } from '@/bot/screens/card/CardFigures';
import { coinName } from '@/market/pair/coinName';
import { defineRecord, numbersOrNaN } from '@/network/answer/fields';
import { RecordsHeader } from './RecordsHeader';

const readPlan = defineRecord(numbersOrNaN('totalInvest'));

/** Investment of a recurring plan (`enhanced_aip`), and the coins bought so far, which earn rewards if they are staked. */
export const StakedCoins = ({ bot }: { bot: ExchangeOrder }) => {
  const st = useStr();
  const { totalInvest } = readPlan(botData(bot));
  // The list of purchases shows what an ended plan held.
  const coins = bot.isRunning ? coinsOfPlan(bot) : [];
  return (
    <RecordsHeader
      title={st(botData(bot).staking === false ? 'bot_detail_holdings' : 'bot_records_staking')}
      // The investment is among the figures below.
      total={null}
    >
      <CardFigures
        figures={[
          investmentFigure(totalInvest, bot.quote),
          ...coins.map(({ coin, amount }) =>
            amountFigure(st('bot_detail_held', { coin: coinName(coin) }), amount, coin),
          ),
        ]}
      />
    </RecordsHeader>
  );
};
