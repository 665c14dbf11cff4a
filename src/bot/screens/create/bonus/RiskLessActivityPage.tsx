/*
 * Loads the activity that the route parameters ask for and passes it to the creation page, as both
 * the settings and the initial pair, which the user can't change. Without data it shows either a
 * text that there is no activity or a placeholder that can load again.
 */
import { View } from 'react-native';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { notStarted, useRiskLessActivity } from '@/bot/create/bonus/riskLessActivity';
import { EmptyComponent } from '@/component/view/EmptyComponent';
import { PageHeader } from '@/component/view/PageHeader';
import { PageToCome } from '@/component/view/PageToCome';
import { isRecord } from '@/network/values';
import { BotCreation } from '../CreateBotPage';
import { givenGrids } from './kind';

/** A futures grid that the exchange offers ready-made for a while. */
export default function RiskLessActivityPage() {
  const st = useStr();
  const style = useStyle(styles);
  const asked = useParams('RiskLessActivityPage') ?? {};
  const { data: activity, error, isLoading, refetch } = useRiskLessActivity(asked);
  if (activity)
    return (
      <BotCreation
        params={{
          botType: givenGrids.activity,
          botParams: { activity },
          initSymbol: activity,
          disabledChangeSymbol: true,
        }}
      />
    );
  // Trying again is only offered where it can help. A missing `copy_type` or the code `notStarted`
  // leads to the plain text, any other error to the retry button. `isRecord` comes first because
  // an error needn't be an object with a code.
  const isOver = !asked.copy_type || (isRecord(error) && error.code === notStarted);
  return (
    <View style={style.page}>
      <PageHeader title={st('bot_create_ready_grid')} />
      {isOver ? (
        <EmptyComponent text={st('risk_less_order_not_start')} style={{ paddingTop: 96 }} />
      ) : (
        <PageToCome isLoading={isLoading} onRetry={refetch} />
      )}
    </View>
  );
}

const styles = createStyles((t) => ({ page: { flex: 1, backgroundColor: t.bg } }));
