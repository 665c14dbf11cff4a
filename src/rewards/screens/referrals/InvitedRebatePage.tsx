/*
 * Lays out the invitation page and decides which tab it shows. `Content` reads the rebate data in
 * one place and passes it down, so the banner, the code card and the overview work from the same
 * `baseInfo` and `levelInfo`. The banner and the card stay above the tabs whichever is chosen, and
 * only the chosen tab's content is mounted. The invite button sits outside the scroll view, so it
 * doesn't scroll away.
 */
import { useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { useAccountInfo } from '@/account/state/accountHooks';
import { SignedInPage } from '@/account/views/SignedInPage';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PrimaryButton } from '@/component/button/PrimaryButton';
import { StaleNotice } from '@/component/list/StaleNotice';
import { PageFooter } from '@/component/page/PageFooter';
import { PageTabs } from '@/component/tabs/PageTabs';
import { refreshRebates, useRebateBaseFull } from '@/rewards/referrals/rebates';
import { shareInvitation } from '@/rewards/referrals/shareInvitation';
import { InvitedRebateBanner } from './InvitedRebateBanner';
import { MyInvitedRebate } from './MyInvitedRebate';
import { MyInvitedUserList } from './MyInvitedUserList';
import { InvitedOverview } from './overview/InvitedOverview';
import { MyInvitedLinkList } from './overview/MyInvitedLinkList';
import { RebateDetailView } from './overview/RebateDetailView';
import { RebateLineChart } from './overview/RebateLineChart';
import { Section } from './overview/Section';
import { RebateRules } from './RebateRules';
import type { InvestTabType } from './routes';

/**
 * Kept apart from the page component so that these hooks run only when `SignedInPage` renders its
 * children.
 */
const Content = () => {
  const st = useStr();
  const style = useStyle(styles);
  // The fallback object keeps the destructuring from throwing when the page is opened without
  // parameters.
  const { tab: requestedTab } = useParams('InvitedRebatePage') ?? {};
  // Stays undefined until the user picks a tab. The requested tab isn't copied into this state, so
  // the parameter counts until the first tap and the user's choice wins from then on.
  const [selectedTab, setTab] = useState<InvestTabType>();
  // `as const` keeps the keys as literal types, so the key found below fits `InvestTabType` rather
  // than being a plain string. A requested `Rules` opens that tab, while an unknown value matches
  // no key and ends at `Overview`.
  const tabs = [
    { key: 'Overview', title: st('rebate_tab_overview') },
    { key: 'MyInvitees', title: st('rebate_tab_invitees') },
    { key: 'Rules', title: st('rebate_tab_rules') },
  ] as const;
  // Links can contain any value.
  const tab = selectedTab ?? tabs.find(({ key }) => key === requestedTab)?.key ?? 'Overview';
  // Without a code there is nothing to share: the button is disabled, and the check in `onPress`
  // also narrows the type for `shareInvitation`.
  const { referralCode } = useAccountInfo();
  // An error doesn't replace the page: the notice with its retry is added above the banner, and
  // the rest renders with whatever data there is.
  const { baseInfo, levelInfo, error, loading } = useRebateBaseFull();
  return (
    <>
      <ScrollView contentContainerStyle={style.content}>
        {Boolean(error) && <StaleNotice error={error} onRetry={refreshRebates} />}
        <InvitedRebateBanner baseInfo={baseInfo} />
        <MyInvitedRebate levelInfo={levelInfo} />
        <PageTabs tabs={tabs} shown={tab} onShow={setTab} />
        {tab === 'Overview' && (
          <View style={style.overview}>
            <InvitedOverview baseInfo={baseInfo} levelInfo={levelInfo} isLoading={loading} />
            <RebateDetailView />
            <RebateLineChart />
            <MyInvitedLinkList />
            <Section title={st('rebate_materials')} onPress={() => navigate('InvitationMaterials')}>
              <Text style={style.text}>{st('rebate_materials_text')}</Text>
            </Section>
          </View>
        )}
        {tab === 'MyInvitees' && <MyInvitedUserList />}
        {tab === 'Rules' && <RebateRules />}
      </ScrollView>
      <PageFooter>
        <PrimaryButton
          title={st('rebate_invite')}
          isDisabled={!referralCode}
          onPress={() => referralCode && shareInvitation(referralCode)}
        />
      </PageFooter>
    </>
  );
};

/** Rebates that the user earns with invited friends, and a button to invite more. */
export default function InvitedRebatePage() {
  return (
    <SignedInPage title={useStr()('word_invite_friends')}>
      <Content />
    </SignedInPage>
  );
}

const styles = createStyles((t) => ({
  content: { gap: 16, paddingBottom: 24 },
  overview: { gap: 24 },
  text: { ...font.body, color: t.secondary },
}));
