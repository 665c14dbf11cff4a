import { View } from 'react-native';
import { $st, useStr } from '@/base/texts/translate';
import { themeSlice } from '@/base/theme/themeSlice';
import { VButton } from '@/component/button/VButton';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { toastError } from '@/component/toast/toast';

const signOut = async () => {
  const { AccountManager } = await import('@/account/manager/AccountManager');
  ProgressHud.show();
  AccountManager.shared.signOut().subscribe({ error: toastError }).add(ProgressHud.dismiss);
};

const askToSignOut = async () => {
  const { Alert } = await import('@/component/alert/Alert');
  Alert.show({
    theme: themeSlice.read(),
    title: $st('user_center_sign_out_ask'),
    content: $st('user_center_sign_out_text'),
    okText: $st('user_center_sign_out'),
    cancelText: $st('trade_cancel'),
    onOk: () => void signOut(),
  });
};

export const SignOutButton = () => (
  <View style={{ padding: 16 }}>
    <VButton block text={useStr()('user_center_sign_out')} onPress={() => void askToSignOut()} />
  </View>
);
