/*
 * Celebrates a profit that was paid out: a coin springs up amid sparks above the amount,
 * optionally the grid earnings, and buttons to close or share. The exported component owns the
 * dialog and calls `onClose` on a cancel or a change of user. Inside the dialog, `Content` lays
 * out texts that its caller has already formatted, and `Burst` moves the coin and the sparks by
 * one shared progress value.
 */
import { useEffect, useState } from 'react';
import { Animated, Easing, StyleSheet, Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { GradientFill } from '@/component/drawing/GradientFill';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { CenterDialog } from '@/component/overlay/CenterDialog';
import { useDialogTitleId } from '@/component/overlay/dialogTitle';
import { SheetFooter } from '@/component/sheet/SheetFooter';
import { userChange$ } from '@/network/user/userChange';
import { Constants } from '@/platform/build/constants';
import { useReducedMotion } from '@/platform/device/reducedMotion';

interface Props {
  /** Formatted, with its coin. */
  profit: string;
  /**
   * Only picks the icon in the burst, as the texts already name their coin.
   */
  coin: string;
  /** What the bot has earned by its grid trades, formatted with its title and coin. */
  feeGain?: string;
  /** Opens the ways to share the bot. */
  onPress?: () => void;
  onClose: () => void;
}

/** End positions of the sparks in pixels, alternating between two distances. */
const sparks = Array.from({ length: 12 }, (_, index) => {
  // The sparks are 30 degrees apart. Index 0 ends at (88, 0) with size 8. Index 3, at 90 degrees,
  // ends 64 pixels below the centre with size 6, as y grows downwards.
  const angle = (index / 12) * 2 * Math.PI;
  const distance = index % 2 ? 64 : 88;
  return { x: Math.cos(angle) * distance, y: Math.sin(angle) * distance, size: index % 2 ? 6 : 8 };
});

/** Animation of the coin with sparks. */
const Burst = ({ coin }: { coin: string }) => {
  const style = useStyle(styles);
  const isReducedMotion = useReducedMotion();
  // The initializer runs once, so renders share one value. With reduced motion it starts at 1,
  // which shows the final picture at once.
  const [progress] = useState(() => new Animated.Value(isReducedMotion ? 1 : 0));
  useEffect(() => {
    // The native driver can't animate layout properties such as width, so only transforms depend
    // on `progress`.
    const { useNativeDriver } = Constants;
    // Overshoots the end by about 9% before it settles there.
    const easing = Easing.out(Easing.back(1.6));
    const animation = Animated.timing(progress, { toValue: 1, duration: 600, easing, useNativeDriver });
    if (!isReducedMotion) animation.start();
    return () => animation.stop();
  }, [progress, isReducedMotion]);
  // Interpolation goes on beyond 1, so the overshoot carries a spark with the end 88 to about 96
  // and back.
  const interpolateTo = (end: number) => progress.interpolate({ inputRange: [0, 1], outputRange: [0, end] });
  return (
    <View aria-hidden style={style.burst}>
      {sparks.map(({ x, y, size }) => (
        <Animated.View
          key={`${x} ${y}`}
          style={[
            style.spark,
            {
              width: size,
              height: size,
              transform: [{ translateX: interpolateTo(x) }, { translateY: interpolateTo(y) }],
            },
          ]}
        />
      ))}
      <Animated.View style={{ transform: [{ scale: progress }] }}>
        <IconCoinMarket target={coin} size={72} />
      </Animated.View>
    </View>
  );
};

/**
 * Without `onPress` the footer only has the button to close. `feeGain` is left out only if
 * undefined: an empty string would still render its line with the margin.
 */
const Content = ({ profit, coin, feeGain, onPress, onClose }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { increase, card } = useTheme();
  return (
    <>
      <View style={StyleSheet.absoluteFill}>
        <View style={style.glow}>
          <GradientFill colors={[increase, card]} end={[0, 0.7]} />
        </View>
      </View>
      <Burst coin={coin} />
      <Text role="heading" id={useDialogTitleId()} style={style.profit}>
        {st('bot_money_taken', { amount: profit })}
      </Text>
      {feeGain !== undefined && <Text style={style.feeGain}>{feeGain}</Text>}
      <SheetFooter
        actions={[
          { text: st('common_close'), onPress: onClose },
          ...(onPress ? [{ text: st('common_share'), onPress }] : []),
        ]}
        style={style.footer}
      />
    </>
  );
};

/** Dialog after a profit was paid out. */
export const ReleaseProfitEffects = (props: Props) => {
  const theme = useTheme();
  const { onClose } = props;
  // Closes the dialog when another user signs in.
  useEffect(() => {
    // Subscribes again when `onClose` changes, so that a change of user calls the current
    // function, and no longer calls it after the dialog is gone.
    const subscription = userChange$.subscribe(onClose);
    return () => subscription.unsubscribe();
  }, [onClose]);
  return (
    <CenterDialog theme={theme} onCancel={onClose}>
      <Content {...props} />
    </CenterDialog>
  );
};

/**
 * The burst also centres the absolutely positioned sparks, as they have no `top` or `left`. Their
 * translations count from that centre, behind the coin, which is rendered last.
 */
const styles = createStyles((t) => ({
  glow: { flex: 1, opacity: 0.24 },
  burst: { height: 208, alignItems: 'center', justifyContent: 'center' },
  spark: { position: 'absolute', borderRadius: corner.tag, backgroundColor: t.increase },
  profit: {
    paddingHorizontal: 16,
    ...font.figure,
    fontWeight: '600',
    color: t.accent,
    textAlign: 'center',
    fontVariant: ['tabular-nums'],
  },
  feeGain: {
    marginTop: 8,
    ...font.body,
    color: t.secondary,
    textAlign: 'center',
    fontVariant: ['tabular-nums'],
  },
  footer: { paddingTop: 24, paddingBottom: 16 },
}));
