/*
 * Shows the state of one bonus as a full page: the one named in the link, or one from the user's
 * own list. `OwnBonuses` only chooses a bonus and passes on its ID; `BonusState` then loads the
 * step itself, so both ways end in the same view. Texts and the footer button come from that step.
 */
import { useState } from 'react';
import { ScrollView, View } from 'react-native';
import { SignedInPage } from '@/account/views/SignedInPage';
import { usePageActive } from '@/base/activity/usePageActive';
import { useParams } from '@/base/route/useParams';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { PageFooter } from '@/component/page/PageFooter';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { useAllBonusList } from '@/rewards/bonuses/bonuses';
import { showRegisterSheet } from '@/rewards/views/bonusSheets';
import { BonusStateView } from './BonusStateView';
import { useBonusStep } from './useBonusStep';

/**
 * Serves both to read the page's parameters and as the page to return to after signing in, so the
 * two can't drift apart.
 */
const routeName = 'GridV4FuturesBonusDetailsPage';

const BonusState = ({ bonusId }: { bonusId: string }) => {
  const style = useStyle(styles);
  // Passes no `leave`, unlike `ClaimSheet`, as there is no sheet to close here.
  const { bonus, step, isLoading, error, retry } = useBonusStep(bonusId, {
    // Opens the sheet for taking part in a task. It returns to this page if the user has to sign in again.
    register: (task_id) =>
      showRegisterSheet({ task_id, orgRouteInfo: { routeName, routeParams: { bonus_id: bonusId } } }),
  });
  if (!step) return <PageLoadingOrError isLoading={isLoading} error={error} onRetry={retry} />;
  const { title, text, extra, isPast, action } = step;
  return (
    <View style={style.page}>
      <ScrollView contentContainerStyle={style.content}>
        <BonusStateView {...{ bonus, title, text, isPast }}>{extra}</BonusStateView>
      </ScrollView>
      {action && (
        <PageFooter>
          <VButton type={VButtonType.primary} block {...action} />
        </PageFooter>
      )}
    </View>
  );
};

/** The user's bonuses for futures grid bots, including those that aren't collected yet. */
const OwnBonuses = () => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { future_grid: bonuses, isLoading, error, refetch } = useAllBonusList(usePageActive());
  // Holds an ID and not a position, so the choice survives a reload that changes the order of the
  // list.
  const [selectedId, selectId] = useState<string>();
  if (!bonuses) return <PageLoadingOrError isLoading={isLoading} error={error} onRetry={refetch} />;
  // Falls back to the first bonus before the user has chosen one, and when the chosen one is no
  // longer in the list. The result is an element of `bonuses` itself, which `indexOf` needs below
  // to find the tab. Its ID is also the `key` of `BonusState`, so switching tabs mounts a new one
  // without state of the previous bonus.
  const bonus = bonuses.find(({ bonus_id }) => bonus_id === selectedId) ?? bonuses[0];
  if (!bonus) return <EmptyComponent drawing="coupon" text={st('bonus_state_none')} style={style.empty} />;
  return (
    <>
      {bonuses.length > 1 && (
        <View style={style.choice}>
          <SliderTopBar
            items={bonuses.map(({ bonus_amount, bonus_coin }) => ({
              title: num(bonus_amount, { precision: 2, coin: bonus_coin }),
            }))}
            index={bonuses.indexOf(bonus)}
            onSelected={(index) => selectId(bonuses[index]?.bonus_id)}
          />
        </View>
      )}
      <BonusState key={bonus.bonus_id} bonusId={bonus.bonus_id} />
    </>
  );
};

/** State of a bonus for futures grid bots ("G4F" stands for version 4 of these bots). */
export default function G4FBonusStatePage() {
  const st = useStr();
  // A missing or empty ID leads to the user's own list, just like "1". An ID such as "7" opens
  // that bonus directly, without loading the list here.
  const { bonus_id } = useParams(routeName) ?? {};
  return (
    <SignedInPage title={st('bonus_state_title')}>
      {/* "1" in a link means any of the user's own bonuses. */}
      {bonus_id && bonus_id !== '1' ? <BonusState key={bonus_id} bonusId={bonus_id} /> : <OwnBonuses />}
    </SignedInPage>
  );
}

const styles = createStyles(() => ({
  page: { flex: 1 },
  choice: { paddingHorizontal: 16, paddingTop: 8 },
  content: { padding: 16 },
  empty: { paddingTop: 96, paddingHorizontal: 24 },
}));
