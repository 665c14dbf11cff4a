import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { ObservableUtils } from '@/network/request/ObservableUtils';

/** Gives a passkey or a phone's key the name by which the user knows it. */
export const renameCredential = (credential_id: string, name: string) =>
  ObservableUtils.postV2<unknown>(
    `${getTradeDependencyInstance().getRunTimeHost().accountServiceHost}/account/rename_passkey`,
    { credential_id, name },
    {},
    true,
  );
