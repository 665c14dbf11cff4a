/*
 * Presents one invitation link and starts the actions on it. The `code` record supplies nearly
 * everything: the remark, the counts, the friends' shares for `SplitBars`, and the `share_code`
 * that the copy rows and buttons need. `levelInfo` adds the user's side of the split. The actions
 * are handed to other modules: a sheet edits the remark, `updateShareCode` makes the link the
 * default, and `openLinkSetting` and `shareLink` do the rest.
 */
import Pencil from 'lucide-react-native/icons/pencil';
import { Text, View } from 'react-native';
import { useValueText } from '@/base/currency/shownValue';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton } from '@/component/button/VButton';
import { Card } from '@/component/layout/Card';
import { FigureGrid } from '@/component/row/FigureGrid';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { TagView } from '@/component/text/TagView';
import { hasRebate } from '@/rewards/referrals/rates';
import type { LevelInfo, ShareCode } from '@/rewards/referrals/rebateRecords';
import { codeLockKey, updateShareCode } from '@/rewards/referrals/shareCodes';
import { CopyRow } from '@/rewards/screens/referrals/CopyRow';
import { SplitBars } from '@/rewards/screens/referrals/SplitBars';
import { inviteLink } from '@/share/links';
import { openLinkSetting } from './openLinkSetting';
import { shareLink } from './shareLink';

/**
 * The card renders without `levelInfo`, but with less: the bars show `--` and the button for
 * changing the link is disabled.
 */
interface Props {
  code: ShareCode;
  /** The user's share of the fees by product. Undefined while loading, or if a share is unknown. */
  levelInfo?: LevelInfo;
}

/** An invitation link with its statistics, the shares of fees, and its actions. */
export const InvitationLinkCard = ({ code, levelInfo }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const valueText = useValueText();
  // `share_code` can be an empty string. The figures and bars still appear then, but the copy
  // rows, the pencil and the buttons are left out, and the remark can't be tapped.
  const { share_code, remark, invite_count, trade_count, rebate_total } = code;
  // `Number` accepts the flag as 1 or "1". A missing flag becomes NaN, which equals nothing, so
  // the link counts as not default: it gets no tag but does get the button to make it the default.
  const isDefault = Number(code.default) === 1;
  // The key is built from this link's code, so the spinner follows the work on this link and not
  // that on the other cards.
  const isBusy = useBusy(codeLockKey(share_code));
  // The sheet's module is imported only when the user taps the remark, so a list of cards doesn't
  // load it up front.
  const editRemark = () => openLazySheet(() => import('./InvitationLinkRemarkSheet'), { code });
  // `SplitBars` receives the whole `code` as `friendsShares`, since the record carries the share
  // fields itself. Changing the link needs a level with a rebate, because otherwise there is
  // nothing to split; sharing it has no such condition.
  return (
    <Card isFramed style={style.card}>
      <View style={style.head}>
        <TouchableOpacity
          disabled={!share_code}
          aria-label={`${remark || st('rebate_remark_none')}, ${st('rebate_remark')}: ${share_code}`}
          hitSlop={12}
          onPress={editRemark}
          style={style.name}
        >
          <Text numberOfLines={2} style={style.title}>
            {remark || st('rebate_remark_none')}
          </Text>
          {share_code !== '' && <Pencil size={16} color={secondary} />}
        </TouchableOpacity>
        {isDefault && <TagView style={style.tag}>{st('rebate_link_default')}</TagView>}
      </View>
      {share_code !== '' && (
        <View>
          <CopyRow title={st('rebate_my_code')} text={share_code} />
          <CopyRow title={st('word_link')} text={inviteLink(share_code)} />
        </View>
      )}
      <FigureGrid
        figures={[
          { title: st('invitation_signUp_counts'), value: num(invite_count) },
          { title: st('invitation_trade_counts'), value: num(trade_count) },
          { title: st('rebate_all_amount'), value: valueText(rebate_total) },
        ]}
      />
      <SplitBars levelInfo={levelInfo} friendsShares={code} />
      {/* Without its code, a link can't be shared or changed. */}
      {share_code !== '' && (
        <View style={style.buttons}>
          {!isDefault && (
            <VButton
              text={st('rebate_link_make_default')}
              loading={isBusy}
              onPress={() => void updateShareCode(code, { default: 1 })}
              style={style.button}
              textStyle={style.buttonText}
            />
          )}
          <VButton
            text={st('rebate_link_change')}
            disabled={!levelInfo || !hasRebate(levelInfo)}
            onPress={() => levelInfo && openLinkSetting({ levelInfo, code })}
            style={style.button}
            textStyle={style.buttonText}
          />
          <VButton
            text={st('common_share')}
            onPress={() => shareLink(share_code)}
            style={style.button}
            textStyle={style.buttonText}
          />
        </View>
      )}
    </Card>
  );
};

/**
 * The buttons grow from a basis of 80 and wrap. Three of them need 3 × 80 + 2 × 8 = 256 points for
 * one row, and in a narrower card the last moves down. The default link has only two, which share
 * the full width.
 */
const styles = createStyles((t) => ({
  card: { marginTop: 12 },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  name: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { flexShrink: 1, ...font.large, fontWeight: '600', color: t.accent },
  tag: { flexShrink: 0 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  button: { flexGrow: 1, flexBasis: 80, minHeight: 40, paddingHorizontal: 8 },
  buttonText: { fontSize: 14 },
}));
