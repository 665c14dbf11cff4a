import { View } from 'react-native';
import { EMPTY } from 'rxjs';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { rankedSettings } from '@/bot/copy/orderActions';
import type { CreateBotParams } from '@/bot/create/createParams';
import { createFromSeed } from '@/bot/create/seed';
import { type BotReference, type PublishedBot, publishedBot } from '@/bot/published/publishedBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { BotCreation } from '@/bot/screens/create/CreateBotPage';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { PageHeader } from '@/component/page/PageHeader';
import { useCanReadRecords } from '@/market/catalogue/useSymbols';
import { useQuery } from '@/network/query/useQuery';
import { presetFormOf } from './presetFormOf';
import { PrivateSettings } from './PrivateSettings';

type RankedReturn = NonNullable<CreateBotParams['botParams']>['rankedReturn'];

interface Props {
  bot: BotReference;
  /** Type of the copy. With `copy_trade`, the leader gets a share of the profit; `ratio_rank` only copies the settings. */
  copyType: string;
  /** Page that opened this one, for analytics. */
  from?: string;
  /** Return in a ranking, and its period, to show above the form. Default: the return since the bot's start. */
  rankedReturn?: RankedReturn;
}

interface FormProps extends Omit<Props, 'bot'> {
  bot: PublishedBot;
  /** The bot's record with the settings for the form. */
  order: ExchangeOrder;
}

/** The form with the settings of another user's grid, or a notice if the grid can only be copied as a whole. */
const PresetForm = ({ bot, order, copyType, from, rankedReturn }: FormProps) => {
  const st = useStr();
  const style = useStyle(styles);
  // Undefined for grids with hidden settings, and for kinds without such a form, such as hedged grids.
  const form = presetFormOf(order);
  if (form)
    return (
      <BotCreation
        params={{
          botType: form,
          botParams: { rankedBot: bot, rankedReturn },
          params: createFromSeed({ order, copyType, copyFrom: bot.id }),
          disabledChangeSymbol: true,
          from,
        }}
      />
    );
  return (
    <View style={style.page}>
      <PageHeader title={st('bot_create_title')} />
      <PrivateSettings bot={bot} />
    </View>
  );
};

/** Loads another user's grid, and opens the form with its settings. */
export const PresetGridLoader = ({ bot: reference, ...props }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const hasMarkets = useCanReadRecords();
  const botQuery = useQuery({ ...publishedBot(reference), enabled: hasMarkets });
  const { data: bot, isSuccess, isLoading, error, refetch } = botQuery;
  // For grids in a ranking, the server has a request of its own, which also returns settings that their public record hides.
  const isRanked = props.copyType === 'ratio_rank';
  const settings = useQuery({
    ...(bot ? rankedSettings(bot) : { key: ['noRankedBot'], queryFn: () => EMPTY }),
    enabled: isRanked && bot !== undefined,
  });
  const order = isRanked ? settings.data : bot?.order;
  if (bot && order) return <PresetForm {...props} {...{ bot, order }} />;
  return (
    <View style={style.page}>
      <PageHeader title={st('bot_create_title')} />
      {!bot && isSuccess && <EmptyComponent text={st('copy_unknown')} style={{ paddingTop: 96 }} />}
      {!bot && !isSuccess && (
        <PageLoadingOrError isLoading={isLoading || !hasMarkets} error={error} onRetry={refetch} />
      )}
      {bot && <PageLoadingOrError query={settings} />}
    </View>
  );
};

/** Starts a grid from a ranking with the same settings and the user's own investment. */
export default function RankedGridPage() {
  // `rota` is the return of the ranked bot as a fraction, and `rota_period` the period of the ranking.
  const address = useParams('GridRatioRankGridV4Page') ?? {};
  const { hmOrderId: id = '', hmOrderType: type = '', from, rota: gain, rota_period: period } = address;
  const rankedReturn = gain === undefined || !period ? undefined : { gain, period };
  return <PresetGridLoader key={id} bot={{ id, type }} copyType="ratio_rank" {...{ from, rankedReturn }} />;
}

const styles = createStyles((t) => ({ page: { flex: 1, backgroundColor: t.bg } }));
