/*
 * Lists the credentials of the account and offers to add one where the device supports passkeys.
 * The raw list is converted to typed entries on its way to the rows, and the same `refresh` serves
 * renaming, changes to the list and retrying after an error. Without support, the add button is
 * missing, but existing entries can still be opened.
 */
import { Text } from 'react-native';
import { usePasskeyList } from '@/account/deviceKeys/usePasskeyList';
import { usePasskeySupported } from '@/account/deviceKeys/usePasskeySupported';
import { describeFailure } from '@/account/errors/describeFailure';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { InlineRetry } from '@/component/loading/InlineRetry';
import { FullScreenLoading } from '@/component/loading/LoadingView';
import { readCredentials } from './PasskeyCredential';
import { PasskeyManageItem } from './PasskeyManageItem';
import { usePasskeyChanges } from './usePasskeyChanges';

/** Passkeys and device keys of the account. */
export default function PasskeyManagePage() {
  const st = useStr();
  const style = useStyle(styles);
  const { passkeyList, hasFailed, error, refresh } = usePasskeyList();
  const isSupported = usePasskeySupported();
  const { isBusy, add, askToRemove } = usePasskeyChanges(refresh);
  // Undefined means that no list has arrived yet, while an empty array is an answer without
  // passkeys. The conditions below depend on this difference: undefined without an error shows the
  // loading view, and [] without an error shows the empty text. If a reload fails while entries
  // are present, they stay visible without an error message.
  const entries = passkeyList && readCredentials(passkeyList);
  return (
    <AccountFormPage
      title={st('passkey_list_title')}
      footer={
        isSupported && (
          <VButton type={VButtonType.primary} text={st('passkey_add')} loading={isBusy} onPress={add} />
        )
      }
    >
      {(Boolean(entries?.length) || !isSupported) && (
        <Text style={style.text}>
          {st(isSupported ? 'passkey_list_text' : 'passkey_list_text_unsupported')}
        </Text>
      )}
      {!entries && !hasFailed && <FullScreenLoading />}
      {/* After an error, an empty list is an earlier one, which may lack new passkeys. */}
      {!entries?.length && hasFailed && <InlineRetry error={describeFailure(st, error)} onRetry={refresh} />}
      {entries?.length === 0 && !hasFailed && <EmptyComponent text={st('passkey_list_empty')} />}
      {entries?.map((entry) => (
        <PasskeyManageItem
          key={entry.credential_id}
          entry={entry}
          onRefresh={refresh}
          onDelete={askToRemove}
        />
      ))}
    </AccountFormPage>
  );
}

const styles = createStyles((t) => ({
  text: { ...font.body, color: t.secondary },
}));
