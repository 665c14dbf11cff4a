import { minute } from '@/network/clock/spans';
import { Log } from '@/network/log/Log';
import { Network } from '@/network/request/Network';
import { StorageUtils } from '@/network/store/StorageUtils';
import { Constants } from '@/platform/build/constants';
import { serverOrigin } from '@/platform/build/serverOrigin';
import { builtInHosts } from './builtInHosts';
import type { HostConfigFile, HostTable } from './hostTable';
import { parseHostFile } from './parseHostFile';
import { resolveHosts } from './resolveHosts';

const storedKey = 'host_config';
/** The build that has stored it. */
const storedByKey = 'host_config_build';
const backupLoadGap = 5 * minute;

/** Deciphers the list of backup hosts; a setting of the build. */
const BACKUP_HOST_NONCE = process.env.EXPO_PUBLIC_BACKUP_HOST_NONCE ?? '';

/** Owns the table of the exchange's hosts for the whole run, and keeps it up to date. */
export class HostConfigManager {
  private static instance?: HostConfigManager;
  static get shared(): HostConfigManager {
    return (HostConfigManager.instance ??= new HostConfigManager());
  }

  private readonly builtIn = builtInHosts(serverOrigin() ?? 'https://unknown.invalid');
  private readonly isFixed = Constants.useBetaApi || Constants.isDunra;
  private lastLoadTime = 0;
  configJson: HostConfigFile;
  config: HostTable;
  backups: string[] = [];

  constructor(private readonly nonce = BACKUP_HOST_NONCE) {
    this.configJson = this.getConfigJsonFromLocal();
    this.config = this.resolve(this.configJson);
    void this.updateBackupHost();
  }

  private store(file: HostConfigFile) {
    StorageUtils.setObject(storedKey, file);
    StorageUtils.setString(storedByKey, Constants.version);
  }

  /** The newer of what an earlier run stored and what the build brings. A new build begins with its own, whatever was stored. */
  private getConfigJsonFromLocal(): HostConfigFile {
    if (this.isFixed) return this.builtIn;
    const stored = parseHostFile(StorageUtils.getObject(storedKey), !Constants.debug);
    const isOfThisBuild = StorageUtils.getString(storedByKey) === Constants.version;
    if (stored && isOfThisBuild && stored.version >= this.builtIn.version) return stored;
    // Who reaches the exchange by its backup hosts alone must still do so after an update.
    const { backupConfigHost = stored?.backupConfigHost } = this.builtIn;
    const own = { ...this.builtIn, ...(backupConfigHost && { backupConfigHost }) };
    this.store(own);
    return own;
  }

  private resolve(file: HostConfigFile): HostTable {
    const { clientId, os, version, locale } = Constants;
    return resolveHosts(file, locale, { client_id: clientId, os, version }, this.builtIn);
  }

  /** Puts a table in force, or keeps the old one when the new one is older or can't be used. */
  private take(file: unknown, leastVersion = this.configJson.version) {
    const sound = parseHostFile(file, !Constants.debug);
    if (!sound || sound.version < leastVersion) return;
    this.config = this.resolve(sound);
    this.configJson = sound;
    void this.updateBackupHost();
    this.store(sound);
  }

  /** Builds the table again, for the language that the app has now. */
  refreshConfig() {
    this.config = this.resolve(this.configJson);
    void this.updateBackupHost();
  }

  /** Deciphers the list of backup hosts, with means that are loaded only where there is a list. */
  async updateBackupHost() {
    const { backupConfigHost } = this.configJson;
    if (Constants.isDunra || !backupConfigHost) return;
    try {
      const { aesDecrypt } = await import('@/network/crypto/cipher');
      const list = aesDecrypt(this.nonce, this.nonce.slice(0, 16), backupConfigHost);
      this.backups = list.split('||').filter(Boolean);
    } catch (error) {
      this.backups = [];
      Log.w('HostConfigManager', 'the list of backup hosts cannot be read', error);
    }
  }

  /** Takes the servers' own table at start, when it is not older. */
  initHostConfigFromServer() {
    if (this.isFixed) return;
    Network.getCDN(`${this.config.configHost}/host_config.json`).subscribe({
      next: (file) => this.take(file),
      error: () => {},
    });
  }

  /** For when the exchange can't be reached though the internet can: asks the backup hosts, every five minutes at most. */
  loadHostConfigFromServer() {
    if (this.isFixed || Date.now() - this.lastLoadTime < backupLoadGap) return;
    this.lastLoadTime = Date.now();
    this.requestBackupConfig(0);
  }

  /** Asks one backup host after the other, until one answers. */
  requestBackupConfig(index: number) {
    const backup = this.backups[index];
    if (Constants.isDunra || !backup) return;
    const isPrimary = new URL(this.config.publicApiHost).origin === serverOrigin();
    const name = isPrimary ? 'host_config_backup.json' : 'host_config.json';
    Network.getCDN(`${backup}/${name}`).subscribe({
      // Where the newest addresses are blocked, older ones may be all that is left.
      next: (file) => this.take(file, this.builtIn.version),
      error: () => this.requestBackupConfig(index + 1),
    });
  }
}

export const getHostConfig = (): HostTable => HostConfigManager.shared.config;
