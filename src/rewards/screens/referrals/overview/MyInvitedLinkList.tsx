/*
 * Lists the user's invitation links with the number of invited friends and the rebate earned
 * through each one. The title leads to the page with the full list. Rows and query state come from
 * one hook and are handed to `PagedRows` together.
 */
import { Text, View } from 'react-native';
import { useValueText } from '@/base/currency/shownValue';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PagedRows } from '@/component/list/PagedRows';
import { useInviteLinkList } from '@/rewards/referrals/rebates';
import { Section } from './Section';

/** Friends and rebates by invitation link. */
export const MyInvitedLinkList = () => {
  const st = useStr();
  const style = useStyle(styles);
  const valueText = useValueText();
  // `list` is the query of `linkList`, with its error and `refetch`.
  const { linkList, list } = useInviteLinkList();
  // A link without a remark is named by its code; `||` is used because `??` would let an empty
  // remark through as a blank name. The code is also the key, since two links may have the same
  // remark. The `View` around the list makes it a single child of `Section`, whose gap then stays
  // out of the rows.
  return (
    <Section title={st('rebate_links')} onPress={() => navigate('InvitationLinkListPage')}>
      <View>
        <PagedRows isSection rows={linkList} list={list} emptyState={st('future_no_data')}>
          {({ share_code, remark, invite_count, rebate_total }) => (
            <View key={share_code} style={style.row}>
              <View style={style.words}>
                <Text style={style.name}>{remark || share_code}</Text>
                <Text style={style.note}>{st('rebate_link_friends', { count: invite_count })}</Text>
              </View>
              <Text style={style.value}>{valueText(rebate_total)}</Text>
            </View>
          )}
        </PagedRows>
      </View>
    </Section>
  );
};

/**
 * `flex: 1` gives the words the width that the amount leaves free, which puts the amounts at the
 * end of the row.
 */
const styles = createStyles((t) => ({
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 16 },
  words: { flex: 1 },
  name: { ...font.body, fontWeight: '600', color: t.accent },
  note: { ...font.label, color: t.secondary },
  value: { ...font.body, color: t.accent, fontVariant: ['tabular-nums'] },
}));
