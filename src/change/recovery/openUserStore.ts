import { firstValueFrom } from 'rxjs';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { parseStored } from '@/network/store/json';
import { StorageUtils } from '@/network/store/StorageUtils';
import { createUserCipher } from './userCipher';

/** Opens a value that is stored on this device for the signed-in user, and only readable by them. */
export const openUserStore = async <Value>(name: string) => {
  const { getUserId, getUserSecret } = getTradeDependencyInstance();
  const [userId, secret] = await Promise.all([firstValueFrom(getUserId()), firstValueFrom(getUserSecret())]);
  const cipher = await createUserCipher(secret);
  // Phones don't encrypt the name, so it contains the user.
  const key = `${name}/${cipher.keyOf(String(userId))}`;
  const text = StorageUtils.getString(key);
  return {
    stored: parseStored<Value>(text && cipher.decrypt(text)),
    save: (value: Value) => StorageUtils.setString(key, cipher.encrypt(JSON.stringify(value))),
  };
};
