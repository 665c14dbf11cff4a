import { ScrollView, Text } from 'react-native';
import { SignedInPage } from '@/account/views/SignedInPage';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PrimaryButton } from '@/component/button/PrimaryButton';
import { PagedRows } from '@/component/list/PagedRows';
import { pullToRefresh } from '@/component/list/RefreshControl';
import { PageFooter } from '@/component/page/PageFooter';
import { hasRebate } from '@/rewards/referrals/rates';
import { useRebateBaseFull, useShareCodeList } from '@/rewards/referrals/rebates';
import { InvitationLinkCard } from './InvitationLinkCard';
import { openLinkSetting } from './openLinkSetting';

const Content = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { shareCodeList, updateList, refreshing, errorMsg } = useShareCodeList();
  const { levelInfo } = useRebateBaseFull();
  const { refreshControl, refreshButton } = pullToRefresh({
    isRefreshing: refreshing,
    onRefresh: updateList,
  });
  return (
    <>
      <ScrollView refreshControl={refreshControl} contentContainerStyle={style.list}>
        {refreshButton}
        {/* `PagedRows` keeps the rows in place while the user taps: a new default code moves to the top. */}
        <PagedRows
          pages={{ listData: shareCodeList, error: errorMsg, refreshing, refresh: updateList }}
          emptyState={st('future_no_data')}
        >
          {(code) => (
            // The default code can lack its `share_code`.
            <InvitationLinkCard key={code.share_code || code.remark} code={code} levelInfo={levelInfo} />
          )}
        </PagedRows>
      </ScrollView>
      <PageFooter>
        <PrimaryButton
          title={st('rebate_link_new')}
          isDisabled={!levelInfo}
          onPress={() => levelInfo && openLinkSetting({ levelInfo })}
        />
        {levelInfo && hasRebate(levelInfo) && <Text style={style.tip}>{st('rebate_link_new_tip')}</Text>}
      </PageFooter>
    </>
  );
};

/** The user's invitation links. Each splits the rebate on the friends' fees in its own way between the user and them. */
export default function InvitationLinkListPage() {
  return (
    <SignedInPage title={useStr()('rebate_links')}>
      <Content />
    </SignedInPage>
  );
}

const styles = createStyles((t) => ({
  list: { paddingHorizontal: 16, paddingBottom: 24 },
  tip: { marginTop: 8, ...font.label, textAlign: 'center', color: t.secondary },
}));
