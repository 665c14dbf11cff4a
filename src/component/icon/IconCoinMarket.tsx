import Coins from 'lucide-react-native/icons/coins';
import { memo, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useTheme } from '@/base/theme/styles';
import { Picture } from '@/platform/picture/picture';
import { IconManager } from './IconManager';

const sizes = { big: 40, middle: 30, small: 20 };

interface Props {
  type?: 'coin' | 'market';
  /** Code of the coin, or name of the market. */
  target?: string;
  size?: keyof typeof sizes | number;
  style?: StyleProp<ViewStyle>;
  /** Shows the icon of a leveraged token's coin, such as BTC for BTC3P (its name in pairs) or BTC3L (in balances). */
  isLeverage?: boolean;
}

const iconUriOf = ({ type = 'coin', target, isLeverage = false }: Props): string => {
  if (typeof target !== 'string' || (isLeverage && target.length <= 2)) return '';
  if (type === 'market') return IconManager.getMarketIconUri(target);
  return IconManager.getCoinIconUri(isLeverage ? target.slice(0, -2) : target);
};

/** Icon of a coin or market. Shows a default icon if there is none. */
export const IconCoinMarket = memo((props: Props) => {
  const { size = 'middle', style } = props;
  const { secondarySub, fill } = useTheme();
  const [failedUri, setFailedUri] = useState('');
  const side = typeof size === 'number' ? size : sizes[size];
  const uri = iconUriOf(props);
  const isShown = uri !== '' && uri !== failedUri;
  const icon = isShown && <Picture uri={uri} side={side} color={fill} onError={() => setFailedUri(uri)} />;
  if (icon && !style) return icon;
  return (
    <View
      style={[
        styles.box,
        { width: side, height: side, borderRadius: side / 2, backgroundColor: fill },
        style,
      ]}
    >
      {icon || <Coins size={side * 0.6} color={secondarySub} />}
    </View>
  );
});

const styles = StyleSheet.create({
  box: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
});
