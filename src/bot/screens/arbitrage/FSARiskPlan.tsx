/*
 * Shows whether the user has joined the plan that covers arbitrage bots, and lets a user who
 * hasn't do so. `PlanLoader` runs the query inside the signed-in page and hands its data to
 * `Plan`, which draws the state, the description and the rows. Joining goes from the footer button
 * through a confirmation dialog to `joinRiskPlan`. No state is kept here: `isJoined` comes from
 * the loaded plan, and the button's loading state from a shared lock key.
 */
import ShieldCheck from 'lucide-react-native/icons/shield-check';
import ShieldOff from 'lucide-react-native/icons/shield-off';
import { ScrollView, Text, View } from 'react-native';
import { SignedInPage } from '@/account/views/SignedInPage';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { joinRiskPlan, type RiskPlan, riskPlan, riskPlanLockKey } from '@/bot/arbitrage/riskPlan';
import { useBusy } from '@/change/busy';
import { AlertOb } from '@/component/alert/AlertOb';
import { VButton, VButtonType } from '@/component/button/VButton';
import { openActivity } from '@/component/link/openActivity';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { PageFooter } from '@/component/page/PageFooter';
import { LinkRow } from '@/component/row/LinkRow';
import { useQuery } from '@/network/query/useQuery';

const Plan = ({ plan: { isJoined, description, list } }: { plan: RiskPlan }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { increase, secondary } = useTheme();
  const isBusy = useBusy(riskPlanLockKey);
  const Icon = isJoined ? ShieldCheck : ShieldOff;
  // The request depends on the dialog's answer: a falsy one, or none at all, leaves the plan as it
  // is.
  const join = () =>
    AlertOb({
      title: st('arbitrage_plan_ask'),
      content: description,
      okText: st('arbitrage_plan_join'),
    }).subscribe((isConfirmed) => {
      if (isConfirmed) void joinRiskPlan();
    });
  // The footer is outside the scroll view, so the button stays visible however long the list is.
  // Rows use their title as key, so titles must be unique within a plan. A row without a `url` is
  // still listed, but disabled.
  return (
    <>
      <ScrollView style={style.page} contentContainerStyle={style.content}>
        <View style={style.state}>
          <Icon size={96} strokeWidth={1} color={isJoined ? increase : secondary} />
          <Text role="heading" style={[style.heading, isJoined && style.joined]}>
            {st(isJoined ? 'arbitrage_plan_on' : 'arbitrage_plan_off')}
          </Text>
          <Text style={style.text}>{description}</Text>
        </View>
        {list.map(({ title, description: details, url }) => (
          <View key={title}>
            <LinkRow
              text={title}
              disabled={!url}
              onPress={() => url && openActivity({ url, placement: 'arbitrage_plan' })}
            />
            <Text style={style.details}>{details}</Text>
          </View>
        ))}
      </ScrollView>
      {!isJoined && (
        <PageFooter>
          <VButton
            type={VButtonType.primary}
            block
            loading={isBusy}
            text={st('arbitrage_plan_join')}
            onPress={join}
          />
        </PageFooter>
      )}
    </>
  );
};

const PlanLoader = () => {
  const query = useQuery(riskPlan);
  // Data is checked first: while the query holds a plan, it stays on screen, whatever else the
  // query reports.
  return query.data ? <Plan plan={query.data} /> : <PageLoadingOrError query={query} />;
};

/** Plan that protects arbitrage bots, with a button to join it. */
export default function FSARiskPlan() {
  return (
    <SignedInPage title={useStr()('arbitrage_plan_title')}>
      <PlanLoader />
    </SignedInPage>
  );
}

/**
 * `joined` must come after `heading` in the style array, as the later colour wins.
 */
const styles = createStyles((t) => ({
  page: { flex: 1 },
  content: { padding: 16, gap: 24 },
  state: { alignItems: 'center', gap: 12, paddingVertical: 24 },
  heading: { ...font.title, fontWeight: '600', color: t.accent },
  joined: { color: t.increase },
  text: { ...font.body, color: t.accentSub, textAlign: 'center' },
  details: { ...font.label, color: t.secondary },
}));
