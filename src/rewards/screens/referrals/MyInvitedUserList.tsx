/*
 * Lists invited friends page by page, under a line that counts them. The two parts load
 * separately: `useQueryMyInviteCount` gives the counts and `useInvitedUserList` the rows, so the
 * list can appear before the count line or without it. Each friend goes to a `Row`, which shows
 * the name, the stage reached, the registration date and the rebate.
 */
import { Text, View } from 'react-native';
import { useValueText } from '@/base/currency/shownValue';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { isolatedName } from '@/community/people/isolatedName';
import { PagedRows } from '@/component/list/PagedRows';
import { TagView } from '@/component/text/TagView';
import { useDateFormatter } from '@/network/date/DateFormatter';
import type { Invitee } from '@/rewards/referrals/rebateRecords';
import { useInvitedUserList } from '@/rewards/referrals/rebates';
import { useQueryMyInviteCount } from '@/rewards/referrals/statistics';

/** Text id for what a friend has done so far: signed up, deposited or traded. */
const stageOf = ({ has_deposited, has_traded }: Invitee) => {
  // The furthest stage is tested first: a friend with both flags set counts as trading, and the
  // deposit matters only for one who hasn't traded.
  if (has_traded) return 'rebate_friend_trades';
  return has_deposited ? 'rebate_friend_deposited' : 'rebate_friend_new';
};

const Row = ({ friend }: { friend: Invitee }) => {
  const st = useStr();
  const style = useStyle(styles);
  const valueText = useValueText();
  const { year_day } = useDateFormatter();
  // `nickname` can be missing. It then becomes an empty string, and if `isolatedName` returns an
  // empty text, the `user_id` stands in, so the row still identifies the friend.
  const { nickname, user_id, register_time, rebate_total } = friend;
  return (
    <View style={style.row}>
      <View style={style.words}>
        <View style={style.line}>
          <Text numberOfLines={1} style={style.name}>
            {isolatedName(nickname ?? '') || user_id}
          </Text>
          <TagView style={style.tag}>{st(stageOf(friend))}</TagView>
        </View>
        <Text style={style.note}>{year_day(register_time)}</Text>
      </View>
      <Text style={style.value}>{valueText(rebate_total)}</Text>
    </View>
  );
};

/** The friends that the user has invited, with the rebate from each. */
export const MyInvitedUserList = () => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { counts } = useQueryMyInviteCount();
  // `Number` lets the test work for a count that arrives as text, such as "0". The comparison also
  // yields a boolean, so a count of 0 is never rendered as a bare number outside `Text`, which
  // React Native rejects.
  return (
    <View style={style.list}>
      {counts && Number(counts.totalNode) > 0 && (
        <Text style={style.note}>
          {st('rebate_friends_count', {
            // Friends that the user has invited.
            direct: num(counts.childNode),
            // Also counts the friends of these friends.
            all: num(counts.totalNode),
          })}
        </Text>
      )}
      <PagedRows pages={useInvitedUserList()} emptyState={st('rebate_friends_none')} drawing="people">
        {(friend) => <Row key={friend.user_id} friend={friend} />}
      </PagedRows>
    </View>
  );
};

/**
 * In `line`, the name may shrink and the tag may not, so a long nickname is cut to one line while
 * the stage stays readable.
 */
const styles = createStyles((t) => ({
  list: { paddingHorizontal: 16 },
  row: { minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 16 },
  words: { flex: 1, gap: 2 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flexShrink: 1, ...font.body, fontWeight: '600', color: t.accent },
  tag: { flexShrink: 0 },
  note: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  value: { ...font.body, color: t.accent, fontVariant: ['tabular-nums'] },
}));
