import { View } from 'react-native';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { CreateBotParams } from '@/bot/create/createParams';
import { createFromSeed } from '@/bot/create/seed';
import { type BotReference, publishedBot } from '@/bot/published/publishedBot';
import { BotCreation } from '@/bot/screens/create/CreateBotPage';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { PageHeader } from '@/component/page/PageHeader';
import { useSymbolAll } from '@/market/catalogue/useSymbols';
import { useQuery } from '@/network/query/useQuery';
import { presetFormOf } from './presetFormOf';
import { PrivateSettings } from './PrivateSettings';

type RankedFor = NonNullable<CreateBotParams['botParams']>['rankedFor'];

interface Props {
  bot: BotReference;
  /** Type of the copy. With `copy_trade`, the leader gets a share of the profit; `ratio_rank` only copies the settings. */
  copyType: string;
  /** Page that opened this one, for analytics. */
  from?: string;
  /** Return in a ranking, and its period, to show above the form. Default: the return since the bot's start. */
  rankedFor?: RankedFor;
}

/** Loads another user's grid, and opens the form with its settings. */
export const PresetGridLoader = ({ bot: reference, copyType, from, rankedFor }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // Reading the bot's prices requires the decimals of the pair.
  const hasMarkets = useSymbolAll().symbolMap.size > 0;
  const botQuery = useQuery({ ...publishedBot(reference), enabled: hasMarkets });
  const { data: bot, isSuccess, isLoading, error, refetch } = botQuery;
  // Type of form for this bot. Undefined for bots that can only be copied as a whole: those with hidden settings, and kinds such
  // as hedged grids.
  const form = bot && presetFormOf(bot.order);
  if (form)
    return (
      <BotCreation
        params={{
          botType: form,
          botParams: { ranked: bot, rankedFor },
          params: createFromSeed({ order: bot.order, copyType, copyFrom: bot.id }),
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

/** Starts a grid from a ranking with the same settings and the user's own investment. */
export default function RankedGridPage() {
  // `rota` is the return of the ranked bot as a fraction, and `rota_period` the period of the ranking.
  const address = useParams('GridRatioRankGridV4Page') ?? {};
  const { hmOrderId: id = '', hmOrderType: type = '', from, rota: gain, rota_period: period } = address;
  const rankedFor = gain === undefined || !period ? undefined : { gain, period };
  return <PresetGridLoader key={id} bot={{ id, type }} copyType="ratio_rank" {...{ from, rankedFor }} />;
}

const styles = createStyles((t) => ({ page: { flex: 1, backgroundColor: t.bg } }));
