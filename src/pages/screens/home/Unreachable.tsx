/*
 * Shows a card with a retry button while the shared timestamp state is 'failed', and nothing in
 * any other state. The state lives in `TimestampManager`, not here. A press on the button only
 * asks for a new timestamp offset, and the card goes when the state that comes back through the
 * subscription is no longer 'failed'.
 */
import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { TimestampManager } from '@/network/clock/TimestampManager';

/** Says that the exchange does not answer, for as long as it doesn't. */
export const Unreachable = () => {
  const st = useStr();
  const style = useStyle(styles);
  // Starts from the current value, so that a failure from before mounting shows at the first
  // render.
  const [state, setState] = useState(TimestampManager.state$.value);
  useEffect(() => {
    const listening = TimestampManager.state$.subscribe(setState);
    // Without this, the shared state would go on calling the setter after the card is gone.
    return () => listening.unsubscribe();
  }, []);
  if (state !== 'failed') return null;
  return (
    <View role="alert" style={style.card}>
      <Text style={style.text}>{st('home_time_failed')}</Text>
      <TouchableOpacity onPress={TimestampManager.updateTimestampOffset} style={style.retry}>
        <Text style={style.retryText}>{st('common_try_again')}</Text>
      </TouchableOpacity>
    </View>
  );
};

const styles = createStyles((t) => ({
  card: { paddingHorizontal: 16, paddingTop: 12, borderRadius: 12, backgroundColor: t.bgInfo },
  text: { ...font.body, color: t.accent },
  retry: { height: 44, justifyContent: 'center', alignSelf: 'flex-start' },
  retryText: { fontSize: 14, fontWeight: '600', color: t.accent, textDecorationLine: 'underline' },
}));
