import { useState } from 'react';
import { View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { campaignNotStartedCode, useRiskLessActivity } from '@/bot/create/preset/riskLessActivity';
import { BotCreation } from '@/bot/screens/create/CreateBotPage';
import { useInterval } from '@/component/hooks/timing';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { PageHeader } from '@/component/page/PageHeader';
import { now } from '@/network/clock/now';
import { isRecord } from '@/network/values';
import { presetGrids } from './kind';

/** Milliseconds; `NaN` for campaigns without a time limit. */
interface Period {
  start_time: number;
  end_time: number;
}

/** Text id of the reason why a campaign isn't available now. Undefined while it is, or if it has no time limit. */
const closedText = ({ start_time: start, end_time: end }: Period) => {
  if (!start || !end) return undefined;
  if (now() < start) return 'hedge_grid_risk_less_tips_start';
  return now() > end ? 'hedge_grid_risk_less_tips_finish' : undefined;
};
const useClosedText = (campaign?: Period) => {
  const text = campaign && closedText(campaign);
  const [, updateText] = useState<string>();
  // The state is never read. It only renders the page again when the campaign starts or ends.
  useInterval(() => updateText(campaign && closedText(campaign)), campaign && 1000);
  return text;
};

/** Preset futures grid or hedge of a temporary campaign. */
export default function RiskLessActivityPage() {
  const st = useStr();
  const style = useStyle(styles);
  const params = useParams('RiskLessActivityPage') ?? {};
  // Contains either a hedge or a single grid.
  const { data: campaignBot, error, isLoading, refetch } = useRiskLessActivity(params);
  const campaign = campaignBot?.hedgeActivity ?? campaignBot?.activity;
  const unavailableText = useClosedText(campaign);
  if (campaign && !unavailableText)
    return (
      <BotCreation
        params={{
          botType: campaignBot?.hedgeActivity ? presetGrids.hedgeActivity : presetGrids.activity,
          botParams: campaignBot,
          // Contains the pair's `base` and `quote`.
          initSymbol: campaign,
          disabledChangeSymbol: true,
        }}
      />
    );
  // Without a type, there is no campaign to load.
  const isClosed = !params.copy_type || (isRecord(error) && error.code === campaignNotStartedCode);
  return (
    <View style={style.page}>
      <PageHeader title={st('bot_create_ready_grid')} />
      {unavailableText || isClosed ? (
        <EmptyComponent
          text={st(unavailableText ?? 'risk_less_order_not_start')}
          drawing="sheet"
          buttonText={st('got_it_title')}
          // The home page.
          onPress={() => navigate('main', { screen: 'VELKOR' })}
          style={{ paddingTop: 96 }}
        />
      ) : (
        <PageLoadingOrError isLoading={isLoading} error={error} onRetry={refetch} />
      )}
    </View>
  );
}

const styles = createStyles((t) => ({ page: { flex: 1, backgroundColor: t.bg } }));
