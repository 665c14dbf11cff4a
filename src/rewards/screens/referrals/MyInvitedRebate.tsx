/*
 * Shows what the user hands out to friends and how the fees are then split. The default code of
 * the share code list feeds both halves: its `share_code` gives the code and link to copy, and its
 * shares go to `SplitBars` together with the `levelInfo` from the parent. Tapping the lower half
 * opens the list of all links.
 */
import { Text, View } from 'react-native';
import { useAccountInfo } from '@/account/state/accountHooks';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { Card } from '@/component/layout/Card';
import { hasRebate } from '@/rewards/referrals/rates';
import type { LevelInfo } from '@/rewards/referrals/rebateRecords';
import { useShareCodeList } from '@/rewards/referrals/rebates';
import { useReferralLink } from '@/share/links';
import { CopyRow } from './CopyRow';
import { SplitBars } from './SplitBars';

/** The user's invitation code and link, and the distribution of the friends' fees. */
export const MyInvitedRebate = ({ levelInfo }: { levelInfo?: LevelInfo }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  // The empty default makes `code` a string in every case, so one comparison with `''` decides
  // whether the copy rows appear.
  const { referralCode = '' } = useAccountInfo();
  const { shareCodeList, defaultShareCode } = useShareCodeList();
  // `||` rather than `??`, so an empty `share_code` also falls back to the account's referral
  // code.
  const code = defaultShareCode?.share_code || referralCode;
  // Called even for an empty code, because a hook can't be skipped between renders. The row with
  // the link is hidden then.
  const link = useReferralLink(code);
  // The heading names the split while `levelInfo` is still loading, and changes to the plain links
  // title only once the level is known to have no rebate.
  return (
    <Card style={style.card}>
      {code !== '' && (
        <>
          <CopyRow title={st('rebate_my_code')} text={code} />
          <CopyRow title={st('word_link')} text={link} />
        </>
      )}
      <TouchableOpacity role="link" onPress={() => navigate('InvitationLinkListPage')} style={style.split}>
        <View style={style.head}>
          <Text style={style.title}>
            {st(levelInfo && !hasRebate(levelInfo) ? 'rebate_links' : 'rebate_split_text')}
          </Text>
          <ForwardArrow size={16} color={secondary} />
        </View>
        <SplitBars
          // The bars wait for the list: its default code has the friends' shares, which reduce the user's.
          levelInfo={shareCodeList && levelInfo}
          friendsShares={defaultShareCode}
        />
      </TouchableOpacity>
    </Card>
  );
};

const styles = createStyles((t) => ({
  card: { marginHorizontal: 16, paddingHorizontal: 16, gap: 0 },
  split: { paddingVertical: 8, gap: 8 },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 16 },
  title: { flexShrink: 1, ...font.body, color: t.secondary },
}));
