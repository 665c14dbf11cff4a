/*
 * Shows the user's trial money in the state it is in: running, already used, on offer or
 * unavailable. `Content` chooses the view from three queries, and the order of its checks decides
 * which state wins. An offer leads through the amount, the steps and the rules to the products
 * that the money can be invested in. `Share` works independently below it and needs only the
 * user's referral code, while the amount on its poster is optional.
 */
import Gift from 'lucide-react-native/icons/gift';
import { ScrollView, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { map } from 'rxjs';
import { useAccountInfo, useIsLogin } from '@/account/state/accountHooks';
import { SignedInPage } from '@/account/views/SignedInPage';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { showExplanation } from '@/component/alert/showExplanation';
import { PagedRows } from '@/component/list/PagedRows';
import { usePagedList } from '@/component/list/usePagedList';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { IconRow } from '@/component/row/IconRow';
import { LinkRow } from '@/component/row/LinkRow';
import { isDCAutoOrder } from '@/earn/dual/bot/autoState';
import { DCMV2 } from '@/earn/dual/DCMV2';
import { dualOrderKey } from '@/earn/dual/dualQueries';
import type { DualOrder } from '@/earn/dual/orders/orderTerms';
import { pollIntervalOfEntries, runningEntries } from '@/earn/dual/orders/runningEntries';
import { hasTrialMoney } from '@/earn/dual/products/annualized';
import { useDCFMShareUrl } from '@/earn/dual/trial/shareUrl';
import { availableTrialMoney, useFetchShowActivity as useTrialAccess } from '@/earn/dual/trial/trialFund';
import type { TrialMoney } from '@/earn/dual/trial/trialRequests';
import { MainFigure } from '@/earn/screens/dual/MainFigure';
import { DualOrderRow } from '@/earn/screens/dual/orders/DualOrderRow';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { useQuery } from '@/network/query/useQuery';
import { openPoster } from '@/share/openPoster';
import { openOwnInvestments } from './openOwnInvestments';
import { TrialNeeds } from './TrialNeeds';
import { TrialProducts } from './TrialProducts';

/**
 * The order is the numbering on the page. `as const` keeps the literal keys, rather than widening
 * them to strings.
 */
const steps = ['dual_trial_step_choose', 'dual_trial_step_wait', 'dual_trial_step_collect'] as const;

/**
 * Rendered only if there is trial money and the region isn't excluded, so neither is checked again
 * here. The figure and the products use the same `trialMoney`.
 */
const AvailableTrial = ({ trialMoney }: { trialMoney: TrialMoney }) => {
  const { st, amountText } = useDualTexts();
  const style = useStyle(styles);
  return (
    <>
      <MainFigure
        caption={st('dual_trial_lent')}
        figure={amountText(trialMoney.invest_amount, trialMoney.coin)}
      >
        {st('dual_trial_about')}
      </MainFigure>
      <View style={style.steps}>
        {steps.map((step, index) => (
          <View key={step} style={style.step}>
            <Text style={style.number}>{index + 1}</Text>
            <Text style={style.text}>{st(step)}</Text>
          </View>
        ))}
      </View>
      <LinkRow
        role="button"
        text={st('dual_trial_rules')}
        onPress={() =>
          showExplanation({ title: st('dual_trial_rules'), content: st('dual_trial_rules_text') })
        }
      />
      <View>
        <Text role="heading" style={style.title}>
          {st('dual_trial_products')}
        </Text>
        <TrialProducts trialMoney={trialMoney} />
      </View>
    </>
  );
};

/**
 * Defined outside the component, so each render passes the same object. The key extends
 * `dualOrderKey`, which groups the list with the other queries for dual orders.
 */
const pastTrials = {
  key: [...dualOrderKey, 'trials'],
  // The first page is requested without a token. Each page has up to 20 records, and `next_token`
  // becomes the `next` from which the list continues.
  queryFn: (page_token?: string) =>
    DCMV2.queryActivityRecordsHistory(20, page_token).pipe(
      map(({ records, next_token }) => ({ rows: records, next: next_token })),
    ),
};

/**
 * Shown to users who have already had the trial money, with a link to invest their own, and their past trials. These have the same
 * title as running ones, "Your trial".
 */
const UsedTrial = () => {
  const { st } = useDualTexts();
  const style = useStyle(styles);
  // While the history is loading, has failed or is empty, there are no rows, and only the
  // suggestion to invest own money is shown.
  const list = usePagedList(pastTrials);
  return (
    <>
      <EmptyComponent
        drawing="coins"
        text={st('dual_trial_used')}
        buttonText={st('dual_trial_own')}
        onPress={openOwnInvestments}
      />
      {Boolean(list.listData?.length) && (
        <View style={style.list}>
          <Text role="heading" style={style.title}>
            {st('dual_trial_running')}
          </Text>
          <PagedRows
            pages={list}
            // Never shown, as the list has rows.
            emptyState=""
          >
            {(order) => <DualOrderRow key={order.client_dual_id} order={order} />}
          </PagedRows>
        </View>
      )}
    </>
  );
};

/**
 * The order of the returns matters: running trials, then loading or an error, then a used trial,
 * and the offer last.
 */
const Content = () => {
  const { st } = useDualTexts();
  const style = useStyle(styles);
  const available = useQuery(availableTrialMoney);
  const access = useTrialAccess();
  // Polls while the page is open, so a trial that starts or ends changes the view without a
  // reload.
  const running = useQuery({ ...runningEntries, refetchInterval: pollIntervalOfEntries });
  // The entries mix automatic orders with single ones, and the type guard leaves only single
  // orders with trial money. The result is undefined until the entries have loaded, but an empty
  // array if there are no trials, and the check for loading below relies on that difference.
  const trialOrders = running.data?.filter(
    (entry): entry is DualOrder => !isDCAutoOrder(entry) && hasTrialMoney(entry.extra),
  );
  // Running trials are shown immediately. Everything else depends on all three queries.
  if (trialOrders?.length)
    return (
      <View style={style.list}>
        <Text role="heading" style={style.title}>
          {st('dual_trial_running')}
        </Text>
        {trialOrders.map((order) => (
          <DualOrderRow key={order.client_dual_id} order={order} />
        ))}
      </View>
    );
  // An empty `trialOrders` passes, as an empty array is truthy. Only entries that haven't loaded
  // stop here.
  if (!available.data || !trialOrders || !access.isKnown) {
    const requiredQueries = [available, running, access];
    // Repeats only the queries that failed, and leaves alone those that succeeded or are still
    // loading.
    const retry = () => requiredQueries.forEach((query) => query.error && void query.refetch());
    // One failure is enough to show the error, even while other queries are still loading. If
    // several failed, the first in the array is shown.
    const failedQuery = requiredQueries.find(({ error }) => error);
    return <PageLoadingOrError isLoading={!failedQuery} error={failedQuery?.error} onRetry={retry} />;
  }
  // Has to come before the offer, so that a user who has had a trial isn't offered another,
  // whatever `trialMoney` contains.
  if (access.isUsedTrialFund) return <UsedTrial />;
  const { trialMoney } = available.data;
  // Only an explicit false excludes the region; undefined counts as allowed. An excluded region
  // gets its own text, while an allowed one without trial money gets the general text for an empty
  // list.
  const isRegionAllowed = access.isWhiteRegion !== false;
  return (
    <>
      {trialMoney && isRegionAllowed ? (
        <AvailableTrial trialMoney={trialMoney} />
      ) : (
        <EmptyComponent text={st(isRegionAllowed ? 'dual_list_none' : 'dual_trial_region')} />
      )}
      <TrialNeeds />
    </>
  );
};

const Share = () => {
  const { st, amountText } = useDualTexts();
  // The same query as in `Content`, but here its loading or failure doesn't matter: the poster
  // then simply has no main figure.
  const { data } = useQuery({ ...availableTrialMoney, enabled: useIsLogin() });
  const { referralCode } = useAccountInfo();
  const link = useDCFMShareUrl();
  const title = st('dual_trial_title');
  const trialMoney = data?.trialMoney;
  // The link only works with the user's code.
  if (!referralCode) return null;
  // The poster is put together on press, with the amount known at that time. The text repeats the
  // title and the link on two lines.
  const sharePoster = () =>
    openPoster({
      title,
      // After the trial, its amount is no longer known.
      main: trialMoney && {
        label: st('dual_trial_lent'),
        value: amountText(trialMoney.invest_amount, trialMoney.coin),
        tone: 'plain',
      },
      rows: [],
      link,
      text: `${title}\n${link}`,
    });
  return <IconRow icon={Gift} title={st('dual_trial_share')} onPress={sharePoster} />;
};

/** Trial money: lent by the exchange for a first dual investment, whose profit the user keeps. */
export default function DCFMTrialFundPage() {
  const { st } = useDualTexts();
  const style = useStyle(styles);
  // Added to the padding, so that the last row can be scrolled clear of the system's bar: an inset
  // of 34 gives 58.
  const { bottom } = useSafeAreaInsets();
  // `Share` is next to `Content` rather than inside it, so it stays while `Content` is loading or
  // shows an error.
  return (
    <SignedInPage title={st('dual_trial_title')}>
      <ScrollView contentContainerStyle={[style.content, { paddingBottom: bottom + 24 }]}>
        <Content />
        <Share />
      </ScrollView>
    </SignedInPage>
  );
}

/**
 * The components above use this constant only when they render, after the module has been
 * evaluated. In `number`, the width and line height of 24 with a radius of 12 give a circle with
 * the digit in its middle.
 */
const styles = createStyles((t) => ({
  content: { gap: 24, padding: 16 },
  list: { gap: 12 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  steps: { gap: 12, padding: 16, borderRadius: corner.card, backgroundColor: t.bgSub },
  step: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  number: {
    width: 24,
    borderRadius: 12,
    overflow: 'hidden',
    fontSize: 12,
    lineHeight: 24,
    fontWeight: '600',
    textAlign: 'center',
    color: t.bg,
    backgroundColor: t.accent,
  },
  text: { flex: 1, ...font.body, color: t.accent },
}));
