import { Pressable, Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';

interface Props {
  /** The pair has no candles; otherwise they could not be loaded. */
  isEmpty: boolean;
  onRetry: () => void;
}

/** Stands in the place of the candles when there are none. */
export const KlineProblem = ({ isEmpty, onRetry }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={style.place} role="alert">
      <Text style={style.text}>{st(isEmpty ? 'kline_empty' : 'kline_failed')}</Text>
      <Pressable role="button" onPress={onRetry} style={style.button}>
        <Text style={style.action}>{st('common_try_again')}</Text>
      </Pressable>
    </View>
  );
};

const styles = createStyles((t) => ({
  place: { position: 'absolute', inset: 0, alignItems: 'center', justifyContent: 'center', gap: 4 },
  text: { fontSize: 14, color: t.secondary },
  button: { minHeight: 44, paddingHorizontal: 16, justifyContent: 'center' },
  action: { fontSize: 14, fontWeight: '600', color: t.accent },
}));
