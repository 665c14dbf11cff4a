import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { MainGroupTypeEnum } from '@/wallet/balances/balanceRecords';
import { isCoinDisplayRow } from '@/wallet/balances/displayRows';
import type { BalanceSection } from '@/wallet/balances/sections';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';
import { hasColumns } from './columnsOfGroup';
import { ColumnTitles } from './ColumnTitles';

interface Props {
  section: BalanceSection;
  isOpen: boolean;
  onPress: () => void;
}

/** Name and value of an account. A tap collapses its rows. */
export const SectionHeader = ({ section, isOpen, onPress }: Props) => {
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const { valueText } = useAmountFormatters();
  const { key, title, data, count, total_in_usdt } = section;
  // The futures account, and groups that this version doesn't know, have the columns of the spot account if they list coins.
  const [row] = data;
  const group = !hasColumns(key) && row && isCoinDisplayRow(row) ? MainGroupTypeEnum.spot : key;
  return (
    <View style={style.header}>
      <TouchableOpacity aria-expanded={isOpen} onPress={onPress} style={style.line}>
        <Text numberOfLines={1} style={style.title}>
          {title}
          {/* Isolated from the title: in Arabic, the number would move next to a Latin word such as "Visa". */}
          <Text style={style.count}>{`  \u2068${count ?? data.length}\u2069`}</Text>
        </Text>
        <Text style={style.total}>{valueText(total_in_usdt)}</Text>
        <View style={isOpen && style.open}>
          <ChevronDown size={16} color={secondary} />
        </View>
      </TouchableOpacity>
      {isOpen && <ColumnTitles group={group} />}
    </View>
  );
};

const styles = createStyles((t) => ({
  header: { paddingTop: 8 },
  line: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 16,
  },
  title: { flexShrink: 1, ...font.large, fontWeight: '600', color: t.accent },
  count: { fontSize: 12, fontWeight: '400', color: t.secondary },
  total: {
    marginStart: 'auto',
    ...font.body,
    color: t.secondary,
    fontVariant: ['tabular-nums'],
  },
  open: { transform: [{ rotate: '180deg' }] },
}));
