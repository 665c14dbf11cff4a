import { ScrollView, Text, View } from 'react-native';
import type { Observable } from 'rxjs';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { Alert, AlertOb, NormalAlert, ShowRootView, SingleAlert } from '@/component/alert/Alert';
import { AlertBaseContainer } from '@/component/alert/AlertBaseContainer';
import { CommonAlertPage } from '@/component/alert/CommonAlertPage';
import { SecondEnterAlert } from '@/component/alert/SecondEnterAlert';
import { SelectorSheet } from '@/component/alert/SelectorSheet';
import { ShowRootBannerAlert } from '@/component/alert/ShowRootBannerAlert';
import {
  ShowRootSheet,
  ShowRootSheetCheckAlert,
  ShowRootSheetLinkAlert,
  ShowRootSheetSingleAlert,
} from '@/component/alert/ShowRootSheet';
import { SingleAlertView } from '@/component/alert/SingleAlertView';
import { CommonAlertSheet, commonAlertShow, destroy } from '@/component/alert/commonAlert';
import { keyboardDismiss } from '@/component/alert/keyboardDismiss';
import { useConfirmSheet, useSingleAlertSheet, useTooltipSheet } from '@/component/alert/sheetAlerts';
import { VButton } from '@/component/button/VButton';
import { useAppSheet } from '@/component/sheet/appSheet';
import { toast } from '@/component/toast/toast';
import { Example, Examples } from '../GalleryPage';
import { longText, picture, shortText } from '../samples';

const title = 'Stop the bot?';
const times = [
  { key: 'utc', name: 'World time' },
  { key: 'local', name: "The phone's time" },
];

/** Shows what the user has answered. */
const ask = (question: Observable<unknown>) => {
  question.subscribe((answer) => toast(`Answer: ${String(answer)}`));
};

export default function Alerts() {
  const theme = useTheme();
  const st = useStr();
  const sheet = useAppSheet();
  const tooltip = useTooltipSheet({ title: 'Margin', content: longText, conformText: 'Got it' });
  const question = useSingleAlertSheet({
    title,
    content: longText,
    conformText: 'Stop',
    cancelText: 'Cancel',
    onConform: (name: string) => toast(`Stopped ${name}`),
  });
  const confirm = useConfirmSheet({ title, content: longText, snapPoints: [400] });
  const frame = { theme, title, content: longText };
  const sides = { leftText: 'Keep it', rightText: 'Stop' };
  const actions = [{ text: 'Later' }, { text: 'Go on', onPress: () => toast('Going on') }];
  const common = { ...frame, $st: st };
  const examples: Record<string, () => void> = {
    'Alert.show': () => Alert.show({ ...frame, okText: 'Got it' }),
    'Alert.showComponent': () =>
      Alert.showComponent(({ onClose }) => (
        <View style={{ padding: 64 }}>
          <VButton text="Close" onPress={onClose} />
        </View>
      )),
    AlertOb: () => ask(AlertOb({ ...frame, okText: 'Stop', cancelText: 'Cancel' })),
    'AlertOb, very long': () =>
      ask(AlertOb({ ...frame, content: longText.repeat(8), okText: 'Stop', cancelText: 'Cancel' })),
    SingleAlert: () => ask(SingleAlert({ ...frame, enterText: 'Got it' })),
    NormalAlert: () => ask(NormalAlert({ ...frame, ...sides })),
    SecondEnterAlert: () =>
      ask(SecondEnterAlert({ ...frame, ...sides, secondEnterText: "Don't ask me again" })),
    ShowRootView: () =>
      ShowRootView(({ onDismiss }) => (
        <View style={{ padding: 64 }}>
          <VButton text="Close" onPress={onDismiss} />
        </View>
      )),
    AlertBaseContainer: () =>
      ShowRootView(({ onDismiss }) => (
        <AlertBaseContainer
          {...frame}
          onCancel={onDismiss}
          actions={[
            { name: 'Later', callBack: onDismiss },
            { name: 'Delete', color: theme.decrease, callBack: onDismiss },
            { name: 'Keep', callBack: onDismiss },
          ]}
        />
      )),
    ShowRootSheet: () =>
      ShowRootSheet({
        theme,
        snapPoints: ['40%'],
        ContentFC: ({ onDismiss }) => (
          <View style={{ padding: 16 }}>
            <VButton text="Close" onPress={onDismiss} />
          </View>
        ),
      }),
    ShowRootSheetSingleAlert: () =>
      ShowRootSheetSingleAlert({ ...frame, actions, snapPoints: [374], scrollable: true }),
    ShowRootSheetLinkAlert: () =>
      ShowRootSheetLinkAlert(theme, title, shortText, 'Read more', () => toast('More'), actions, [300]),
    ShowRootSheetCheckAlert: () =>
      ShowRootSheetCheckAlert(theme, title, shortText, "Don't show this again", actions, [320]),
    ShowRootBannerAlert: () =>
      ShowRootBannerAlert({ ...frame, actions, img: { uri: picture }, imgWidth: 180, imgHeight: 120 }, [460]),
    commonAlertShow: () => commonAlertShow({ ...common, cancelTitle: 'Later', confirmTitle: 'Go on' }),
    'commonAlertShow, own buttons': () =>
      commonAlertShow({
        ...common,
        singleButton: true,
        contentView: <VButton text="Close from within" onPress={destroy} />,
      }),
    useTooltipSheet: tooltip.present,
    useSingleAlertSheet: () => question.present('the grid'),
    useConfirmSheet: () => ask(confirm()),
    CommonAlertSheet: () =>
      ask(CommonAlertSheet(sheet, title, longText.repeat(3), st, theme, 'No', 'Yes', [450], false, true)),
    SelectorSheet: () => ask(SelectorSheet(sheet, 'Time zone', shortText, times, 'utc')),
    keyboardDismiss,
  };
  return (
    <Examples>
      <Example name="Press to open">
        <View style={{ gap: 8 }}>
          {Object.entries(examples).map(([name, open]) => (
            <VButton key={name} text={name} onPress={open} />
          ))}
        </View>
      </Example>
      <Example name="SingleAlertView">
        <ScrollView horizontal>
          <View style={{ width: 340, height: 280 }}>
            <SingleAlertView {...frame} actions={actions} onDismiss={() => {}} scrollable />
          </View>
        </ScrollView>
      </Example>
      <Example name="CommonAlertPage">
        <View style={{ height: 280 }}>
          <CommonAlertPage
            {...common}
            content={<Text style={{ color: theme.velkor }}>{shortText}</Text>}
            singleButton
          />
        </View>
      </Example>
    </Examples>
  );
}
