/*
 * Renders a day of profits as a header line that toggles a timeline of its records. The item
 * itself owns the open state and derives it from the records once, when it is mounted; afterwards,
 * only a tap changes it.
 */
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import { useState } from 'react';
import { View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import type { ProfitDay } from '@/earn/records/earnRecord';
import type { EarnProduct } from '@/earn/terms';
import { ProfitDayLine } from '@/earn/views/ProfitDayLine';
import { ProfitIssueTimelineView } from './ProfitIssueTimelineView';

interface Props {
  product: EarnProduct;
  day: ProfitDay;
}

/** The profits of one day, expandable. The current day is expanded at first. */
export const ProfitGroupHistoryListItem = ({ product, day }: Props) => {
  const style = useStyle(styles);
  // Only the current day contains the next profit.
  const [isOpen, setOpen] = useState(() => day.records.some(({ op_type }) => op_type === 'next_profit'));
  // `isOpen` drives three things that must agree: the state announced to screen readers, the
  // arrow, and the timeline. A collapsed day doesn't mount its timeline at all.
  return (
    <View style={style.day}>
      <TouchableOpacity
        role="button"
        aria-expanded={isOpen}
        onPress={() => setOpen(!isOpen)}
        style={style.head}
      >
        <ProfitDayLine day={day} coin={product.coin} Arrow={isOpen ? ChevronUp : ChevronDown} />
      </TouchableOpacity>
      {isOpen && <ProfitIssueTimelineView product={product} records={day.records} />}
    </View>
  );
};

/**
 * A minimum height instead of a fixed one, so that the header can grow with its content.
 */
const styles = createStyles((t) => ({
  day: { paddingHorizontal: 16, borderBottomWidth: 1, borderColor: t.divider },
  head: { minHeight: 56, justifyContent: 'center' },
}));
