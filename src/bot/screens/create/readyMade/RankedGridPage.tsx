import { View } from 'react-native';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { CreateBotParams } from '@/bot/create/createParams';
import { beginAs } from '@/bot/create/seed';
import { type Named, publishedBot } from '@/bot/published/publishedBot';
import { BotCreation } from '@/bot/screens/create/CreateBotPage';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { PageHeader } from '@/component/page/PageHeader';
import { useSymbolAll } from '@/market/catalogue/useSymbols';
import { useQuery } from '@/network/query/useQuery';
import { PrivateSettings } from './PrivateSettings';
import { readyFormOf } from './readyFormOf';

type RankedFor = NonNullable<CreateBotParams['botParams']>['rankedFor'];

interface Props {
  bot: Named;
  /** By which the new one is known: only copies owe their leader a part of the gain. */
  copyType: string;
  from?: string;
  rankedFor?: RankedFor;
}

/** The form in which somebody's grid is started as it stands. */
export const ReadyMadeGrid = ({ bot: asked, copyType, from, rankedFor }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // Its settings are prices, which are read with the decimals of their pair.
  const hasMarkets = useSymbolAll().symbolMap.size > 0;
  const question = useQuery({ ...publishedBot(asked), enabled: hasMarkets });
  const { data: bot, isSuccess, isLoading, error, refetch } = question;
  const form = bot && readyFormOf(bot.order);
  if (form)
    return (
      <BotCreation
        params={{
          botType: form,
          botParams: { ranked: bot, rankedFor },
          params: beginAs({ order: bot.order, copyType, copyFrom: bot.id }),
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
      {!bot && !isSuccess && (
        <PageLoadingOrError isLoading={isLoading || !hasMarkets} error={error} onRetry={refetch} />
      )}
    </View>
  );
};

/** Somebody's grid from a ranking, to be started with the same settings and an amount of one's own. */
export default function RankedGridPage() {
  const asked = useParams('GridRatioRankGridV4Page') ?? {};
  const { hmOrderId: id = '', hmOrderType: type = '', from, rota: gain, rota_period: period } = asked;
  const rankedFor = gain === undefined || !period ? undefined : { gain, period };
  return <ReadyMadeGrid key={id} bot={{ id, type }} copyType="ratio_rank" {...{ from, rankedFor }} />;
}

const styles = createStyles((t) => ({ page: { flex: 1, backgroundColor: t.bg } }));
