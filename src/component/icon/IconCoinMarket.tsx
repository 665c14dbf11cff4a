import { Image } from 'expo-image';
import Coins from 'lucide-react-native/icons/coins';
import { memo, useState } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { IconManager } from './IconManager';

const sizes = { big: 40, middle: 30, small: 20 };

interface Props {
  type?: 'coin' | 'market';
  target?: string;
  size?: keyof typeof sizes | number;
  style?: StyleProp<ViewStyle>;
  /** A leveraged token shows the picture of its coin: BTC3L that of BTC. */
  isLeverage?: boolean;
}

const addressOf = ({ type = 'coin', target, isLeverage = false }: Props): string => {
  if (typeof target !== 'string' || (isLeverage && target.length <= 2)) return '';
  if (type === 'market') return IconManager.getMarketIconUri(target);
  return IconManager.getCoinIconUri(isLeverage ? target.slice(0, -2) : target);
};

/** The picture of a coin or a market; a common one where there is none. */
export const IconCoinMarket = memo((props: Props) => {
  const { size = 'middle', style } = props;
  const own = useStyle(styles);
  const { secondarySub: color } = useTheme();
  const side = typeof size === 'number' ? size : sizes[size];
  const uri = addressOf(props);
  const [missing, setMissing] = useState('');
  const box = { width: side, height: side, borderRadius: side / 2 };
  return (
    <View accessible={false} style={[own.box, box, style]}>
      {uri && uri !== missing ? (
        <Image source={uri} style={box} contentFit="contain" onError={() => setMissing(uri)} />
      ) : (
        <Coins size={side * 0.6} color={color} />
      )}
    </View>
  );
});

const styles = createStyles((t) => ({
  box: {
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    backgroundColor: t.fill,
  },
}));
