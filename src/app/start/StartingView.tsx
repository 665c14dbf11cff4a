import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { LoadingRing } from '@/component/loading/LoadingRing';

/** Most starts are over before this: nothing flashes up for them. */
const quietTime = 600;

/** Before there are pages, and texts to say so, a slow start at least shows that it goes on. */
export const StartingView = () => {
  const style = useStyle(styles);
  const [isSlow, setSlow] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setSlow(true), quietTime);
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
