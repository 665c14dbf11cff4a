import { View } from 'react-native';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { hidesSettings, type Named, publishedBot } from '@/bot/published/publishedBot';
import { EmptyComponent } from '@/component/view/EmptyComponent';
import { PageHeader } from '@/component/view/PageHeader';
import { PageToCome } from '@/component/view/PageToCome';
import { useSymbolAll } from '@/market/catalogue/useSymbols';
import { useQuery } from '@/network/query/useQuery';
import { CateType } from '@/trade_api/botTerms';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { kindOfOrder } from '../botKinds';
import { BotCreation } from '../CreateBotPage';
import { givenGrids } from './kind';
import { PrivateSettings } from './PrivateSettings';

/** The form in which a grid is started as it stands; nothing for one that only its leader's own copies can be like. */
const formOf = (order: ExchangeOrder): string | undefined => {
  if (hidesSettings(order)) return undefined;
  const futures = order.exchangeGridV4FuturesOrder;
  if (!futures) return kindOfOrder(order)?.key === 'grid_v5' ? givenGrids.rankedSpot : undefined;
  const isHedged = futures.customType === 'hedging' || futures.cate_type === CateType.FULLY_HEDGING;
  return isHedged ? undefined : givenGrids.rankedFutures;
};

const Ranked = ({ bot: asked, from }: { bot: Named; from?: string }) => {
  const st = useStr();
  const style = useStyle(styles);
  // Its settings are prices, which are read with the decimals of their pair.
  const hasMarkets = useSymbolAll().symbolMap.size > 0;
  const question = useQuery({ ...publishedBot(asked), enabled: hasMarkets });
  const { data: bot, isSuccess, isFetching, refetch } = question;
  const form = bot && formOf(bot.order);
  if (form)
    return (
      <BotCreation
        params={{
          botType: form,
          botParams: { ranked: bot },
          params: {
            type: 'createOrder',
            value: { order: bot.order, copyType: 'ratio_rank', copyFrom: bot.id },
          },
          disabledChangeSymbol: true,
          from,
        }}
      />
    );
  return (
    <View style={style.page}>
      <PageHeader title={st('bot_create_title')} />
      {bot && <PrivateSettings bot={bot} />}
      {!bot && isSuccess && <EmptyComponent text={st('copy_unknown')} style={{ paddingTop: 96 }} />}
      {!bot && !isSuccess && <PageToCome isLoading={isFetching || !hasMarkets} onRetry={refetch} />}
    </View>
  );
};

/** Somebody's grid from a ranking, to be started with the same settings and an amount of one's own. */
export default function RankedGridPage() {
  const { hmOrderId: id = '', hmOrderType: type = '', from } = useParams('GridRatioRankGridV4Page') ?? {};
  return <Ranked key={id} bot={{ id, type }} from={from} />;
}

const styles = createStyles((t) => ({ page: { flex: 1, backgroundColor: t.bg } }));
