/*
 * Shows the rebate rules on a page of their own, followed by a card with the text for the case
 * without a rebate.
 */
import { StyleSheet, Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { BenefitPage } from '@/card/views/gold/BenefitPage';
import { gold } from '@/card/views/gold/gold';
import { GradientBorderCard } from '@/card/views/gold/GradientBorderCard';
import { RebateRules } from './RebateRules';

/** Rules for the cashback on trips. */
export default function PayCardJointlyTripRates() {
  const st = useStr();
  // The list starts open, but the user can still close it, as `isOpenFirst` is only its first
  // state. The negative margin moves the second card 12 closer to the first.
  return (
    <BenefitPage title={st('pay_card_trip_rates_page_title')}>
      <RebateRules isOpenFirst />
      <GradientBorderCard style={{ gap: 8 }} wrapperStyle={{ marginTop: -12 }}>
        <Text role="heading" style={styles.title}>
          {st('pay_card_trip_no_rebate_rule')}
        </Text>
        <Text style={styles.text}>{st('pay_card_trip_no_rebate_rule_content')}</Text>
      </GradientBorderCard>
    </BenefitPage>
  );
}

const styles = StyleSheet.create({
  title: { ...font.body, fontWeight: '600', color: gold.text },
  text: { ...font.label, color: gold.quiet },
});
