/*
 * Shows what is left of the user's withdrawal quota above a table of limits, with one row per
 * verification level. The account and its KYC data decide which levels are listed and which row is
 * the user's own, while the quota hooks supply the figures and their formatting. The column
 * headings use the same row component as the levels, so that both line up. Until the rules arrive,
 * a loading view is shown above the note. The link to a higher level appears only if the table
 * lists one.
 */
import { type StyleProp, Text, type TextStyle, View } from 'react-native';
import { useKycData } from '@/account/kyc/kycSlice';
import { useAccountInfo } from '@/account/state/accountHooks';
import { isVerifiedForWithdrawal } from '@/account/views/securityItems';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { LinkButton } from '@/component/form/LinkButton';
import { LoadingView } from '@/component/loading/LoadingView';
import { appSheet } from '@/component/sheet/appSheet';
import { SingleChooseSheet } from '@/component/sheet/SingleChooseSheet';
import { toRecordList } from '@/network/answer/fields';
import {
  maxPerWithdrawalOf,
  useQuotaRules,
  useQuotaText,
  useRemainingQuota,
} from '@/wallet/withdrawal/quotas';

interface ItemProps {
  /**
   * May be empty, as in the heading row: the text still takes its share of the width, which keeps
   * the headings above their columns.
   */
  label: string;
  first: string;
  second: string;
  /**
   * Applied after the row's own value style, so it wins where both set a property. The headings
   * replace font and color this way, while the user's own level only changes the weight.
   */
  firstStyle?: StyleProp<TextStyle>;
  secondStyle?: StyleProp<TextStyle>;
}

/** Table row with two values. */
const WithdrawRemainSheetItem = ({ label, first, second, firstStyle, secondStyle }: ItemProps) => {
  const style = useStyle(styles);
  return (
    <View style={style.row}>
      <Text style={style.label}>{label}</Text>
      <Text style={[style.value, firstStyle]}>{first}</Text>
      <Text style={[style.value, secondStyle]}>{second}</Text>
    </View>
  );
};

/**
 * Closes the open sheets before the page changes, as nothing else here would close this one on the
 * way.
 */
const openVerification = () => {
  appSheet.dismissAll();
  navigate('KycResultPage');
};

/** Remaining limit of the day, and the limits of each verification level, in US dollars. */
export const WithdrawRemainSheet = () => {
  const st = useStr();
  const style = useStyle(styles);
  const formatQuota = useQuotaText();
  const account = useAccountInfo();
  const kycData = useKycData();
  // Without a level this is `NaN`, which equals no number, so no row is marked as the user's own.
  // With level 1 and listed levels 1 and 2, row 1 is marked and the link is offered, as 2 <= 1 is
  // false. With level 2 the link is left out.
  const level = Number(kycData?.kycLevel);
  const remainingQuota = useRemainingQuota();
  const rules = useQuotaRules({ site: 'velkor', direction: 'withdraw' });
  // Leaves out levels that don't permit withdrawals, for which the server returns limits, too. This depends on the user, so all
  // levels are listed until `kycData` is loaded.
  const levels = toRecordList(rules?.levels).filter(
    ({ kyc_level }) =>
      !kycData || isVerifiedForWithdrawal(account, { ...kycData, kycLevel: Number(kyc_level) }),
  );
  // Also true while the user's own level is unknown.
  const hasHigherLevel = levels.some(({ kyc_level }) => !(Number(kyc_level) <= level));
  return (
    <SingleChooseSheet
      title={st('withdraw_quota_title')}
      onClose={appSheet.dismissAll}
      data={
        <>
          <View style={style.header}>
            <Text style={style.small}>{st('withdraw_quota')}</Text>
            <Text style={style.figure}>{formatQuota(remainingQuota)}</Text>
          </View>
          <WithdrawRemainSheetItem
            label=""
            first={st('withdraw_quota_once')}
            second={st('withdraw_quota_daily')}
            firstStyle={style.small}
            secondStyle={style.small}
          />
          {!rules && <LoadingView />}
          {levels.map((limits) => {
            const { kyc_level, daily } = limits;
            // Converts the record's level before comparing, so that "2" and 2 both match a user on
            // level 2.
            const isOwn = Number(kyc_level) === level;
            return (
              <WithdrawRemainSheetItem
                key={String(kyc_level)}
                label={st(isOwn ? 'withdraw_quota_yours' : 'withdraw_quota_level', {
                  level: String(kyc_level),
                })}
                first={formatQuota(maxPerWithdrawalOf(limits))}
                second={formatQuota(daily)}
                firstStyle={isOwn && style.ownLevel}
                secondStyle={isOwn && style.ownLevel}
              />
            );
          })}
          <Text style={[style.small, style.note]}>{st('withdraw_quota_note')}</Text>
          {hasHigherLevel && <LinkButton text={st('withdraw_quota_raise')} onPress={openVerification} />}
        </>
      }
    />
  );
};

/**
 * Both values get 1.3 shares of a row and the label 1. In a row 376 wide, the two gaps take 16,
 * which leaves 100 for the label and 130 for each value. The fixed shares keep the columns aligned
 * across rows, whatever their texts.
 */
const styles = createStyles((t) => ({
  header: { marginBottom: 12, padding: 16, borderRadius: corner.card, backgroundColor: t.fill },
  small: { ...font.label, fontWeight: '400', color: t.secondary },
  figure: {
    ...font.figure,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 36 },
  label: { flex: 1, ...font.body, color: t.secondary },
  value: {
    flex: 1.3,
    ...font.body,
    color: t.accent,
    textAlign: 'right',
    fontVariant: ['tabular-nums'],
  },
  ownLevel: { fontWeight: '600' },
  note: { marginTop: 12 },
}));
