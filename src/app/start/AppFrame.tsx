import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { createStyles, useStyle } from '@/base/theme/styles';
import { appWidthLimit } from '@/platform/page/appWidthLimit';

/** Fills the window around the app, with a line of 1 pixel at each side of it. */
const Background = () => {
  const style = useStyle(styles);
  return (
    <View style={style.ground}>
      <View style={style.line} />
    </View>
  );
};

/** On wide screens, centres the app with the width of a phone, on a plain background. */
export const AppFrame = ({ children }: { children: ReactNode }) => {
  // On wide screens, `platform/page/appWidth` reduces the reported width of the window to this limit.
  const isFramed = useWindowDimensions().width === appWidthLimit;
  return (
    <>
      {isFramed && <Background />}
      <SafeAreaProvider style={isFramed && frame.app}>{children}</SafeAreaProvider>
    </>
  );
};

const frame = StyleSheet.create({ app: { alignSelf: 'center', width: '100%', maxWidth: appWidthLimit } });

const styles = createStyles((t) => ({
  ground: { ...StyleSheet.absoluteFill, alignItems: 'center', backgroundColor: t.ground },
  line: { flex: 1, width: appWidthLimit + 2, backgroundColor: t.groundLine },
}));
