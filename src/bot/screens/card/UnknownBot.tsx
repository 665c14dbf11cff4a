import { Text } from 'react-native';
import { useLocale, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { investmentFigure, profitFigure } from '@/bot/card/figureTexts';
import { botInvestments } from '@/bot/list/botInvestments';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { useQuery } from '@/network/query/useQuery';
import { BotCardHeader } from './BotCardHeader';
import { CardFigures } from './CardFigures';

/** Card of a bot whose kind this app version doesn't know. Shows its pair and money, without actions. */
export const UnknownBot = ({ bot }: { bot: ExchangeOrder }) => {
  const st = useStr();
  const style = useStyle(styles);
  // The balances only contain running bots. The figures of others read "--".
  const { data } = useQuery({ ...botInvestments(useLocale()), enabled: bot.isRunning });
  const { investment_amount, profit, investment_token: coin = bot.quote } = data?.get(bot.id) ?? {};
  const total = profitFigure(st('bot_card_total'), Number(profit ?? Number.NaN), coin);
  return (
    <>
      <BotCardHeader bot={bot} total={total} />
      <CardFigures figures={[investmentFigure(Number(investment_amount ?? Number.NaN), coin)]} />
      <Text style={style.note}>{st('follow_order_type_unsupported_update_app_tips')}</Text>
    </>
  );
};

const styles = createStyles((t) => ({
  note: { ...font.label, color: t.secondary },
}));
