import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { tripRates } from '../../trip/cashback';
import { useCardFigures } from '../../useCardFigures';
import { gold } from '../../views/gold/gold';
import { GradientBorderCard } from '../../views/gold/GradientBorderCard';

const rows = [
  ['card_trip_kind_hotel', tripRates.HOTEL],
  ['card_trip_kind_package', tripRates.FLIGHT_HOTEL_PACKAGE],
  ['card_trip_kind_flight', tripRates.FLIGHT_TICKET],
] as const;

/** How much of a booking comes back, and when. */
export const RebateRules = ({ isOpenFirst = false }: { isOpenFirst?: boolean }) => {
  const st = useStr();
  const { percent } = useCardFigures();
  const [isOpen, setIsOpen] = useState(isOpenFirst);
  const Arrow = isOpen ? ChevronUp : ChevronDown;
  return (
    <GradientBorderCard style={{ paddingVertical: 4 }}>
      <TouchableOpacity aria-expanded={isOpen} onPress={() => setIsOpen(!isOpen)} style={own.head}>
        <Text style={own.title}>{st('card_trip_rates')}</Text>
        <Arrow size={20} color={gold.quiet} />
      </TouchableOpacity>
      {isOpen && (
        <View style={own.rows}>
          {rows.map(([name, { rate, days }]) => (
            <View key={name} style={own.row}>
              <View style={own.words}>
                <Text style={own.name}>{st(name)}</Text>
                <Text style={own.text}>{st('card_trip_paid_after', { count: days })}</Text>
              </View>
              <Text style={own.rate}>{percent(rate)}</Text>
            </View>
          ))}
          <Text style={own.text}>{st('card_trip_rates_text')}</Text>
        </View>
      )}
    </GradientBorderCard>
  );
};

const own = StyleSheet.create({
  head: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
  },
  title: { flex: 1, fontSize: 16, lineHeight: 24, fontWeight: '600', color: gold.text },
  rows: { gap: 16, paddingTop: 4, paddingBottom: 12 },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  words: { flex: 1, gap: 2 },
  name: { fontSize: 14, lineHeight: 20, color: gold.text },
  text: { fontSize: 12, lineHeight: 18, color: gold.quiet },
  rate: { fontSize: 24, lineHeight: 30, fontWeight: '600', color: gold.title, fontVariant: ['tabular-nums'] },
});
