import { StyleSheet, Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { gold } from '../../views/gold/gold';
import { BenefitPage } from '../../views/gold/BenefitPage';
import { GradientBorderCard } from '../../views/gold/GradientBorderCard';
import { RebateRules } from './RebateRules';

/** What comes back of which journeys, and of which none. */
export default function PayCardJointlyTripRates() {
  const st = useStr();
  return (
    <BenefitPage title={st('pay_card_trip_rates_page_title')}>
      <RebateRules isOpenFirst />
      <GradientBorderCard style={{ gap: 8 }} wrapperStyle={{ marginTop: -12 }}>
        <Text role="heading" style={own.title}>
          {st('pay_card_trip_no_rebate_rule')}
        </Text>
        <Text style={own.text}>{st('pay_card_trip_no_rebate_rule_content')}</Text>
      </GradientBorderCard>
    </BenefitPage>
  );
}

const own = StyleSheet.create({
  title: { fontSize: 14, lineHeight: 20, fontWeight: '600', color: gold.text },
  text: { fontSize: 12, lineHeight: 20, color: gold.quiet },
});
