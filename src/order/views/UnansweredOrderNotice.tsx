import { type StyleProp, View, type ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { useRecentlyUnanswered } from '@/change/recovery/unanswered';
import { HorizontalTips } from '@/component/layout/HorizontalTips';

interface Props {
  /** The key with which the form sends its orders: one per kind of form and pair, such as `spotFormLockKey(symbol.symbol)`. */
  lockKey: string;
  style?: StyleProp<ViewStyle>;
}

/** Shown above lists of orders if the response to an order was lost. The lists can contain other pairs, too. */
export const UnansweredOrderNotice = ({ lockKey, style }: Props) => {
  const st = useStr();
  if (!useRecentlyUnanswered(lockKey)) return null;
  return (
    <View style={style}>
      <HorizontalTips text={st('order_lost')} />
    </View>
  );
};
