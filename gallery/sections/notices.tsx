/*
 * Lays out gallery examples of short-lived messages: in-app notices, toasts, error toasts, haptic
 * feedback and a progress overlay. Most of them are buttons that call an imperative function, so
 * nothing about them is stored here. The banner stack is different: it is drawn from the `shown`
 * state, and a banner leaves in two steps. `onClose` marks it as closing while it stays in the
 * list, and `onExited` takes it out afterwards.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useTheme } from '@/base/theme/styles';
import { BannerStackComponent, type InAppBanner } from '@/component/banner/BannerStackComponent';
import { showBanner } from '@/component/banner/showBanner';
import { VButton } from '@/component/button/VButton';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { toastBottom } from '@/component/spare/toasts';
import { AppHapticType, hapticTrigger } from '@/component/toast/hapticTrigger';
import { showErrorToast, toast, toastError, toastPosition } from '@/component/toast/toast';
import { Example, Examples } from '../GalleryPage';
import { longText, picture, shortText } from '../samples';

/**
 * Ids must differ, because closing and removal both find a banner by its id and would hit two at
 * once. The first entry also serves as the template for `showBanner`, so the list must not become
 * empty.
 */
const banners: InAppBanner[] = [
  { id: 'order', type: 'order', title: 'Your order was filled', content: shortText },
  {
    id: 'price',
    type: 'price',
    title: 'BTC is above 100,000 USDT, as you wished to know',
    content: longText,
  },
  { id: 'gift', type: 'gift', title: 'A title alone', icon: { uri: picture } },
];

export default function Notices() {
  const theme = useTheme();
  // Starts with the constant itself. The handlers build new arrays with `map`, `filter` and
  // spread, so `banners` keeps its content and can be set again to restore the stack. Closing
  // 'price' leaves three entries, one with `closing: true`; its exit then leaves 'order' and
  // 'gift'. The removal uses an updater function, so several exits before the next render add up.
  const [shown, setShown] = useState(banners);
  return (
    <Examples>
      <Example name="showBanner">
        <VButton
          text="Show a notice"
          // With the same id, it would replace the notice before.
          onPress={() => showBanner({ ...banners[0]!, id: String(Date.now()) })}
        />
      </Example>
      <Example name="BannerStackComponent">
        <View style={{ height: 260 }}>
          <BannerStackComponent
            theme={theme}
            bottomOffset={0}
            banners={shown}
            onClose={(id) =>
              setShown(shown.map((banner) => (banner.id === id ? { ...banner, closing: true } : banner)))
            }
            onExited={(id) => setShown((known) => known.filter((banner) => banner.id !== id))}
          />
        </View>
        <VButton text="Show them again" onPress={() => setShown(banners)} />
      </Example>
      <Example name="toast, toastBottom, toastPosition, toastError">
        <VButton text="Short" onPress={() => toast('Copied')} />
        <VButton text="Long" onPress={() => toast(longText.trim(), 4000)} />
        <VButton text="At the bottom" onPress={() => toastBottom(shortText)} />
        <VButton text="From the top" onPress={() => toastPosition(shortText, 120)} />
        <VButton
          text="An error"
          onPress={() => toastError({ message: 'The order was rejected', code: 403 })}
        />
      </Example>
      <Example name="showErrorToast, hapticTrigger">
        <VButton
          text="An error with a text"
          onPress={() =>
            // The app shows its own text for this code, not the message.
            showErrorToast({ message: 'x', code: 3841 })
          }
        />
        <VButton text="Feel it" onPress={() => hapticTrigger(AppHapticType.notification)} />
      </Example>
      <Example name="ProgressHud">
        <VButton
          text="Two seconds"
          onPress={() => {
            // The overlay is shown before its dismissal is scheduled. Neither call is awaited, so
            // the press handler returns at once.
            ProgressHud.showWithStatus('Sending');
            // The delay is in milliseconds: 2000 gives the two seconds that the button promises.
            ProgressHud.dismissWithDelay(2000);
          }}
        />
      </Example>
    </Examples>
  );
}
