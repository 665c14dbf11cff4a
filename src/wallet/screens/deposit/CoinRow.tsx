/*
 * Draws one coin of a list, with its icon, names, an optional label and an optional state at the
 * end. It keeps no state and leaves the reaction to a tap to the caller.
 */
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { TagView } from '@/component/text/TagView';
import type { ChainCoin } from '@/wallet/coins/chainCoin';

interface Props {
  /**
   * `coinName` selects the icon, while the other two names are displayed. The full name is left
   * out if it equals the display name, so the same word doesn't appear twice.
   */
  item: ChainCoin;
  /** Label next to the name. */
  tag?: string;
  /** Text at the end of the row, such as why deposits are closed. */
  state?: string;
  onPress: () => void;
}

export const CoinRow = ({ item, tag, state, onPress }: Props) => {
  // `tag` and `state` are compared with undefined, so an empty text would still render its
  // element.
  const style = useStyle(styles);
  return (
    <TouchableOpacity onPress={onPress} style={style.row}>
      <IconCoinMarket target={item.coinName} size={32} />
      <View style={style.names}>
        <View style={style.titleLine}>
          <Text numberOfLines={1} style={style.name}>
            {item.display_name}
          </Text>
          {tag !== undefined && <TagView>{tag}</TagView>}
        </View>
        {item.fullName !== item.display_name && (
          <Text numberOfLines={1} style={style.fullName}>
            {item.fullName}
          </Text>
        )}
      </View>
      {state !== undefined && <Text style={style.fullName}>{state}</Text>}
    </TouchableOpacity>
  );
};

/**
 * `flexShrink` lets a long name be cut off, so that the label beside it keeps its place.
 */
const styles = createStyles((t) => ({
  row: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingStart: 16,
    // Leaves space for the alphabet index of `LetterList`, which covers the end of the rows.
    paddingEnd: 48,
  },
  names: { flex: 1, alignItems: 'flex-start' },
  titleLine: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flexShrink: 1, ...font.large, fontWeight: '600', color: t.accent },
  fullName: { ...font.label, color: t.secondary },
}));
