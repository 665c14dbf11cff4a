/*
 * Compares the two identity levels in one bordered section. The account and the KYC data decide
 * whether trading is listed under level 1, level 2 or neither, and the withdrawal quotas add a
 * limit to each level. Every text goes to `KycLevelStateItem` as a possibly undefined benefit, so
 * a missing one simply isn't shown.
 */
import Globe from 'lucide-react-native/icons/globe';
import IdCard from 'lucide-react-native/icons/id-card';
import ScanFace from 'lucide-react-native/icons/scan-face';
import UserRound from 'lucide-react-native/icons/user-round';
import { Text, View } from 'react-native';
import { KycLevel } from '@/account/client/KycLevel';
import type { KycData } from '@/account/kyc/KycData';
import { enableDW_Trade, enableDWTradeNeedKYCLevel } from '@/account/kyc/kycRules';
import { useAccountInfo } from '@/account/state/accountHooks';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { HorizontalDivider } from '@/component/layout/lines';
import { toRecordList } from '@/network/answer/fields';
import { maxPerWithdrawalOf, useQuotaRules, useQuotaText } from '@/wallet/withdrawal/quotas';
import { KycLevelStateItem } from './KycLevelStateItem';

/** Requirements and benefits of the identity levels. */
export const KYCProtocolView = ({ kycData }: { kycData: KycData }) => {
  const { kycLevel } = kycData;
  const st = useStr();
  const style = useStyle(styles);
  const quotaText = useQuotaText();
  // Without rules there is no entry to find, so the limits are left out while the rest of the view
  // is already shown.
  const levels = toRecordList(useQuotaRules({ site: 'velkor', direction: 'withdraw' })?.levels);
  // Gives the limits per withdrawal and per day for one level, or `undefined` if the rules have no
  // entry for it. `Number` lets an entry with the level "1" match the numeric level 1 too.
  const withdrawalLimitText = (level: KycLevel) => {
    const limits = levels.find(({ kyc_level }) => Number(kyc_level) === level);
    return (
      limits &&
      st('kyc_protocol_quota', {
        once: quotaText(maxPerWithdrawalOf(limits)),
        daily: quotaText(limits.daily),
      })
    );
  };
  // The account is needed besides `kycData`, since both rule functions below depend on the two
  // together.
  const account = useAccountInfo();
  // Exempt users can trade without a level.
  const isExempt = kycLevel === KycLevel.lv0 && enableDW_Trade(account, kycData);
  // Being able to trade is no benefit of a level for somebody who can do it at level 0, so neither
  // level lists it then.
  const tradingText = isExempt ? undefined : st('kyc_level_one_opens');
  // Some users, and all of the sister edition, can't deposit, withdraw and trade before level 2.
  const needsLevelTwo = enableDWTradeNeedKYCLevel(account, kycData) === 2;
  // If level 2 is needed, level 1 gets an empty list: its withdrawal limit disappears along with
  // the trading text, which moves to level 2.
  return (
    <View style={style.section}>
      <Text role="heading" style={style.title}>
        {st('kyc_protocol_title')}
      </Text>
      <KycLevelStateItem
        title={st('kyc_state_one')}
        benefits={needsLevelTwo ? [] : [tradingText, withdrawalLimitText(KycLevel.lv1)]}
        isReached={kycLevel >= KycLevel.lv1}
        needs={[
          { image: Globe, title: st('kyc_need_country') },
          { image: UserRound, title: st('kyc_need_name') },
        ]}
      />
      <HorizontalDivider />
      <KycLevelStateItem
        title={st('kyc_state_two')}
        benefits={[
          needsLevelTwo ? tradingText : undefined,
          st('kyc_level_two_opens'),
          withdrawalLimitText(KycLevel.lv2),
        ]}
        isReached={kycLevel >= KycLevel.lv2}
        needs={[
          { image: IdCard, title: st('kyc_need_document') },
          { image: ScanFace, title: st('kyc_need_face') },
        ]}
      />
    </View>
  );
};

const styles = createStyles((t) => ({
  section: { gap: 16, padding: 16, borderRadius: corner.card, borderWidth: 1, borderColor: t.divider },
  title: { ...font.large, fontWeight: '700', color: t.accent },
}));
