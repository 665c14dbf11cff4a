/*
 * A card whose header opens and closes the list of booking types. Each instance keeps its own
 * state, so that closing it on one page doesn't affect another.
 */
import Check from 'lucide-react-native/icons/check';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { gold } from '@/card/views/gold/gold';
import { GradientBorderCard } from '@/card/views/gold/GradientBorderCard';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

/**
 * Text ids in the order of display. They are also the keys of the rows, so each may appear only
 * once.
 */
const kinds = ['card_trip_kind_hotel', 'card_trip_kind_package', 'card_trip_kind_flight'] as const;

/** Types of bookings with cashback. The partner states the amount only after the booking. */
export const RebateRules = ({ isOpenFirst = false }: { isOpenFirst?: boolean }) => {
  const st = useStr();
  // The prop is only read on the first render. Changing it later neither opens nor closes the
  // list.
  const [isOpen, setIsOpen] = useState(isOpenFirst);
  const Arrow = isOpen ? ChevronUp : ChevronDown;
  // While closed, the rows aren't rendered at all, and the card consists of the header with its
  // minimum height of 48. The rows bring their own space at the bottom, as the card only has a
  // padding of 4.
  return (
    <GradientBorderCard style={{ paddingVertical: 4 }}>
      <TouchableOpacity aria-expanded={isOpen} onPress={() => setIsOpen(!isOpen)} style={styles.header}>
        <Text style={styles.title}>{st('card_trip_rates')}</Text>
        <Arrow size={20} color={gold.quiet} />
      </TouchableOpacity>
      {isOpen && (
        <View style={styles.rows}>
          {kinds.map((name) => (
            <View key={name} style={styles.row}>
              <Check size={16} color={gold.title} />
              <Text style={styles.name}>{st(name)}</Text>
            </View>
          ))}
          <Text style={styles.text}>{st('card_trip_rates_later')}</Text>
        </View>
      )}
    </GradientBorderCard>
  );
};

const styles = StyleSheet.create({
  header: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
  },
  title: { flex: 1, ...font.large, fontWeight: '600', color: gold.text },
  rows: { gap: 8, paddingTop: 4, paddingBottom: 12 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flex: 1, ...font.body, color: gold.text },
  text: { ...font.label, color: gold.quiet },
});
