/*
 * Lays out a header row: a slot at each end and a title that takes the width between them. The
 * left slot falls back to a back button, which calls the given handler or else `goBack`.
 */
import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { goBack } from '@/base/route/navigation';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PageTitle } from '@/component/text/PageTitle';
import { Constants } from '@/platform/build/constants';
import { NavigationLeft } from './navigationParts';

interface Props {
  title?: string;
  /**
   * Replaces the back button. Null and undefined both keep the button, as `??` treats them alike,
   * while `false` leaves the slot empty.
   */
  leftComponent?: ReactNode;
  rightComponent?: ReactNode;
  /**
   * Reaches only the default back button, so it has no effect together with a `leftComponent`.
   */
  onBackPress?: () => void;
  style?: StyleProp<ViewStyle>;
  goBackIconStyle?: StyleProp<ViewStyle>;
}

/** Header with replaceable buttons, for pages that add the safe area themselves. All others use `PageHeader`. */
export const NavigationHeader = ({ title, leftComponent, rightComponent, onBackPress, ...props }: Props) => {
  const style = useStyle(styles);
  return (
    <View style={[style.header, props.style]}>
      <View style={style.side}>
        {leftComponent ?? (
          <NavigationLeft onPress={onBackPress ?? goBack} iconStyle={props.goBackIconStyle} />
        )}
      </View>
      <PageTitle style={style.title}>{title}</PageTitle>
      <View style={[style.side, style.right]}>{rightComponent}</View>
    </View>
  );
};

/**
 * Both sides have the same fixed width, which keeps the title centred even if the right one is
 * empty.
 */
const styles = createStyles((t) => ({
  header: {
    width: '100%',
    height: 55,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    // Prevents touch areas at the edge from making the page wider than the screen.
    overflow: 'hidden',
  },
  side: { width: 60 },
  right: { height: '100%', justifyContent: 'center' },
  title: { flex: 1, fontSize: 17, fontWeight: Constants.bold, color: t.accent, textAlign: 'center' },
}));
