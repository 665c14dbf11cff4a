import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { LoadingRing } from '@/component/loading/LoadingRing';

/** Milliseconds before the indicator appears. Most starts are faster. */
const indicatorDelay = 600;

/** Shown while pages and texts are loading. */
export const StartingView = () => {
  const style = useStyle(styles);
  const [isSlow, setSlow] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setSlow(true), indicatorDelay);
    return () => clearTimeout(timer);
  }, []);
  return (
    <View role="status" aria-busy style={style.place}>
      {isSlow && <LoadingRing size={32} />}
    </View>
  );
};

const styles = createStyles((t) => ({
  place: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: t.bg },
}));
