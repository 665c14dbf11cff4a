import { Pressable, Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useLoadTimeout } from '@/component/hooks/useLoadTimeout';
import { ErrorText } from '@/component/text/ErrorText';
import { KlineLoading } from './brand/KlineLoading';

const texts = { empty: 'kline_empty', failed: 'kline_failed', late: 'market_list_late' } as const;

interface Props {
  problem: keyof typeof texts;
  onRetry: () => void;
}

/** Replaces the candles if there are none, with a button for retrying. */
export const KlineProblem = ({ problem, onRetry }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={style.container}>
      <ErrorText style={style.text}>{st(texts[problem])}</ErrorText>
      <Pressable role="button" onPress={onRetry} style={style.button}>
        <Text style={style.action}>{st('common_try_again')}</Text>
      </Pressable>
    </View>
  );
};

/** Loading animation. If it takes too long, shows a button for retrying, as requests time out only after a minute. */
export const KlineLoadingOrRetry = ({
  onRetry,
  ...axis
}: {
  onRetry: () => void;
  yAxisWidthPixels: number;
}) =>
  useLoadTimeout().isLate ? (
    <KlineProblem problem="late" onRetry={onRetry} />
  ) : (
    <KlineLoading autoPlay {...axis} />
  );

const styles = createStyles((t) => ({
  container: { position: 'absolute', inset: 0, alignItems: 'center', justifyContent: 'center', gap: 4 },
  text: { fontSize: 14, color: t.secondary },
  button: { minHeight: 44, paddingHorizontal: 16, justifyContent: 'center' },
  action: { fontSize: 14, fontWeight: '600', color: t.accent },
}));
