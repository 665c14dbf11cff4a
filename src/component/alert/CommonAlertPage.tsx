import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { createStyles } from '@/base/theme/styles';
import type { Theme } from '@/base/theme/theme';
import type { Translate } from '@/base/texts/translate';
import { Constants } from '@/platform/constants';
import { VButton, VButtonType } from '../button/VButton';
import { useDialogTitleId } from '../overlay/dialogTitle';
import { SheetScrollView } from '../sheet/SheetScrollView';

export interface CommonAlertProps {
  title?: string;
  content?: ReactNode;
  theme: Theme;
  $st: Translate;
  cancelTitle?: string;
  confirmTitle?: string;
  cancelAction?: () => void;
  confirmActon?: () => void;
  /** One button, which ends the matter. */
  singleButton?: boolean;
  contentScrollable?: boolean;
}

/** The common alert of the app, for a sheet. */
export const CommonAlertPage = (props: CommonAlertProps) => {
  const { title, content, theme, $st, cancelAction, confirmActon, singleButton, contentScrollable } = props;
  const style = styles(theme);
  const titleId = useDialogTitleId();
  const Body = (contentScrollable ?? typeof content === 'string') ? SheetScrollView : View;
  return (
    <View style={style.page}>
      <View style={style.body}>
        {title !== undefined && (
          <Text id={titleId} role="heading" style={style.title}>
            {title}
          </Text>
        )}
        <Body style={style.content}>
          {typeof content === 'string' ? (
            <Text id={title === undefined ? titleId : undefined} style={style.text}>
              {content}
            </Text>
          ) : (
            content
          )}
        </Body>
      </View>
      <View style={style.buttons}>
        {!singleButton && (
          <VButton
            text={props.cancelTitle ?? $st('button_cancel')}
            onPress={cancelAction}
            style={style.button}
          />
        )}
        <VButton
          type={VButtonType.primary}
          text={props.confirmTitle ?? $st('trade_enter')}
          onPress={singleButton ? (cancelAction ?? confirmActon) : confirmActon}
          style={style.button}
        />
      </View>
    </View>
  );
};

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.card },
  body: { flex: 1, padding: 24, paddingTop: 8, gap: 12 },
  title: { fontSize: 20, lineHeight: 28, fontWeight: Constants.bold, color: t.accent },
  content: { flex: 1 },
  text: { fontSize: 15, lineHeight: 24, color: t.secondary },
  buttons: { flexDirection: 'row', gap: 12, paddingHorizontal: 24, paddingBottom: Constants.bottomOffset },
  button: { flex: 1 },
}));
