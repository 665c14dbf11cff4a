/*
 * Shows one picture above the page and lets fingers zoom and move it. Three shared values, one for
 * the scale and two for the offset, hold the whole state: the gestures write them, and an animated
 * style turns them into a transform without rendering again. Whether the viewer is open is up to
 * its parent, which is asked to close it by the button, the modal or the back button.
 */
import X from 'lucide-react-native/icons/x';
import { useEffect, useEffectEvent } from 'react';
import { Image, Modal, StatusBar, StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector, GestureHandlerRootView } from 'react-native-gesture-handler';
import Animated, {
  type SharedValue,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useStr } from '@/base/texts/translate';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { onBackButton } from '@/platform/page/backButton';

/**
 * Limits pinching only. A double tap zooms to 2.
 */
const maxScale = 5;

/** Pinch to zoom, drag to move, and double tap to zoom in or reset. */
const createGestures = (scale: SharedValue<number>, x: SharedValue<number>, y: SharedValue<number>) => {
  // `scaleChange` is the factor since the previous event, so it is multiplied with the current
  // scale. At 4, a factor of 1.5 would give 6 and is cut to 5; at 1.2, a factor of 0.5 gives 1.
  const pinch = Gesture.Pinch()
    .onChange((event) => scale.set(Math.min(maxScale, Math.max(1, scale.get() * event.scaleChange))))
    .onEnd(() => {
      if (scale.get() > 1) return;
      // At its normal size, the image returns to the center.
      x.set(withTiming(0));
      y.set(withTiming(0));
    });
  const pan = Gesture.Pan()
    .averageTouches(true)
    .onChange((event) => {
      // Without zoom the image stays centered. Otherwise a drag would leave an offset that no end
      // of a pinch resets.
      if (scale.get() <= 1) return;
      x.set(x.get() + event.changeX);
      y.set(y.get() + event.changeY);
    });
  const doubleTap = Gesture.Tap()
    .numberOfTaps(2)
    .onEnd(() => {
      x.set(withTiming(0));
      y.set(withTiming(0));
      // Any zoom counts, so 1.3 goes back to 1, and only an image at 1 goes to 2. The offset
      // returns to 0 in both cases.
      scale.set(withTiming(scale.get() > 1 ? 1 : 2));
    });
  // Lets two fingers zoom and move at once. Otherwise the first gesture to activate would cancel
  // the others.
  return Gesture.Simultaneous(pinch, pan, doubleTap);
};

/** An image that can be zoomed. Must be within a `GestureHandlerRootView`. */
export const ZoomedPicture = ({ uri, label }: { uri: string; label: string }) => {
  const scale = useSharedValue(1);
  const x = useSharedValue(0);
  const y = useSharedValue(0);
  // The offset comes before the scale, so it isn't multiplied by it: a drag of 10 moves the image
  // by 10, also at scale 3.
  const zoomed = useAnimatedStyle(() => ({
    transform: [{ translateX: x.get() }, { translateY: y.get() }, { scale: scale.get() }],
  }));
  return (
    <GestureDetector gesture={createGestures(scale, x, y)}>
      <Animated.View style={[viewerStyles.whole, zoomed]}>
        <Image source={{ uri }} aria-label={label} resizeMode="contain" style={viewerStyles.whole} />
      </Animated.View>
    </GestureDetector>
  );
};

interface Props {
  uri: string;
  /** Accessible name. */
  label: string;
  isOpen: boolean;
  onClose: () => void;
}

/** Shows an image in full screen. */
export const PictureViewer = ({ uri, label, isOpen, onClose }: Props) => {
  const st = useStr();
  const { top } = useSafeAreaInsets();
  // In browsers, `Modal` doesn't handle the back button. `true` prevents that it also leaves the page.
  const goBack = useEffectEvent(() => {
    onClose();
    return true;
  });
  // Listens only while open. The result of `onBackButton` serves as cleanup when `isOpen` changes
  // or the viewer unmounts. `goBack` sees the latest `onClose`, so a new callback doesn't register
  // the listener again.
  useEffect(() => (isOpen ? onBackButton(() => goBack()) : undefined), [isOpen]);
  return (
    <Modal
      aria-label={label}
      visible={isOpen}
      transparent
      animationType="fade"
      statusBarTranslucent
      onRequestClose={onClose}
    >
      <StatusBar barStyle="light-content" />
      <GestureHandlerRootView style={viewerStyles.ground}>
        <ZoomedPicture uri={uri} label={label} />
        <View style={[viewerStyles.head, { top }]}>
          <TouchableOpacity aria-label={st('common_close')} onPress={onClose} style={viewerStyles.close}>
            <X size={24} color="#FFFFFF" />
          </TouchableOpacity>
        </View>
      </GestureHandlerRootView>
    </Modal>
  );
};

// The background is black in both themes.
const viewerStyles = StyleSheet.create({
  ground: { flex: 1, backgroundColor: '#000000' },
  whole: { flex: 1 },
  head: { position: 'absolute', end: 0 },
  close: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
});
