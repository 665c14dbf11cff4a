import { minute } from '@/network/clock/spans';
import { Log } from '@/network/log/Log';
import { Network } from '@/network/request/Network';
import { StorageUtils } from '@/network/store/StorageUtils';
import { Constants } from '@/platform/build/constants';
import { serverOrigin } from '@/platform/build/serverOrigin';
import { isOwnDevice } from '@/platform/device/isOwnDevice';
import { builtInHosts } from './builtInHosts';
import type { HostConfigFile, HostTable } from './hostTable';
import { parseHostFile } from './parseHostFile';
import { resolveHosts } from './resolveHosts';

const storedKey = 'host_config';
/** Build number of the app that stored the table. */
const storedByKey = 'host_config_build';
const backupInterval = 5 * minute;

/** Key that decrypts the list of backup hosts. It keeps the name of the build setting. */
const BACKUP_HOST_NONCE = process.env.EXPO_PUBLIC_BACKUP_HOST_NONCE ?? '';

/**
 * The exchange can move its services to other hosts, for example if they are blocked. So the app loads a table of the current
 * hosts: at each start from the exchange (`initHostConfigFromServer`), and later from a backup host if the exchange can't be
 * reached (`loadHostConfigFromServer`).
 */
export class HostConfigManager {
  private static instance?: HostConfigManager;
  static get shared(): HostConfigManager {
    return (HostConfigManager.instance ??= new HostConfigManager());
  }

  private readonly builtIn = builtInHosts(serverOrigin() ?? 'https://unknown.invalid');
  /** The test environment and the sister edition (`isDunra`) only use the built-in table. */
  private readonly isFixed = Constants.useBetaApi || Constants.isDunra;
  /** Browsers load the table at each start, and store none. */
  private readonly isStored = isOwnDevice && !this.isFixed;
  private lastLoadTime = 0;
  /** The current table, with addresses in all languages. */
  configJson: HostConfigFile;
  /** The same in the app's language. */
  config: HostTable;
  /** Base URLs of the backup hosts. */
  backups: string[] = [];

  constructor(private readonly nonce = BACKUP_HOST_NONCE) {
    this.configJson = this.getConfigJsonFromLocal();
    this.config = this.resolve(this.configJson);
    void this.updateBackupHost();
  }

  private store(file: HostConfigFile) {
    if (!this.isStored) return;
    StorageUtils.setObject(storedKey, file);
    StorageUtils.setString(storedByKey, Constants.version);
  }

  /** Returns the stored table if it was stored by this build and isn't older than the built-in one. Otherwise resets it. */
  private getConfigJsonFromLocal(): HostConfigFile {
    if (!this.isStored) return this.builtIn;
    const stored = parseHostFile(StorageUtils.getObject(storedKey), { isRelease: !Constants.debug });
    const isOfThisBuild = StorageUtils.getString(storedByKey) === Constants.version;
    if (stored && isOfThisBuild && stored.version >= this.builtIn.version) return stored;
    // Keep the backup hosts, as they may be the only ones that the user can reach.
    const { backupConfigHost = stored?.backupConfigHost } = this.builtIn;
    const own = { ...this.builtIn, ...(backupConfigHost && { backupConfigHost }) };
    this.store(own);
    return own;
  }

  private resolve(file: HostConfigFile): HostTable {
    const { clientId, os, version, locale } = Constants;
    return resolveHosts(file, locale, { client_id: clientId, os, version }, this.builtIn);
  }

  /** Applies and stores a table, unless it is invalid or older than `minVersion`. */
  private apply(file: unknown, minVersion = this.configJson.version) {
    const valid = parseHostFile(file, { isRelease: !Constants.debug });
    if (!valid || valid.version < minVersion) return;
    this.config = this.resolve(valid);
    this.configJson = valid;
    void this.updateBackupHost();
    this.store(valid);
  }

  /** Call this after a change of the app's language. */
  refreshConfig() {
    this.config = this.resolve(this.configJson);
    void this.updateBackupHost();
  }

  /** Decrypts the list of backup hosts. The crypto library is loaded only if there is one. */
  async updateBackupHost() {
    const { backupConfigHost } = this.configJson;
    // The test environment reads the list, too, although it never loads a table from there: the network check tests all hosts.
    if (Constants.isDunra || !backupConfigHost) return;
    try {
      const { aesDecrypt } = await import('@/network/crypto/cipher');
      // The first 16 characters of the key are also the initialization vector.
      const list = aesDecrypt(this.nonce, this.nonce.slice(0, 16), backupConfigHost);
      this.backups = list.split('||').filter(Boolean);
    } catch (error) {
      this.backups = [];
      Log.w('HostConfigManager', 'the list of backup hosts cannot be read', error);
    }
  }

  /** Called at start: loads the table from its usual host. */
  initHostConfigFromServer() {
    if (this.isFixed) return;
    Network.getCDN(`${this.config.configHost}/host_config.json`).subscribe({
      next: (file) => this.apply(file),
      // The current table stays in use.
      error: () => {},
    });
  }

  /**
   * Loads the table from a backup host. Call this if the exchange can't be reached despite an internet connection. Limited to once
   * in five minutes.
   */
  loadHostConfigFromServer() {
    if (this.isFixed || Date.now() - this.lastLoadTime < backupInterval) return;
    this.lastLoadTime = Date.now();
    this.requestBackupConfig(0);
  }

  /** Tries one backup host after the other. */
  requestBackupConfig(index: number) {
    const backup = this.backups[index];
    if (Constants.isDunra || !backup) return;
    // Backup hosts have two files: one with the primary hosts, and one with alternatives to them. The hosts that the app uses now
    // can't be reached, so it loads the file with the others.
    const isPrimary = new URL(this.config.publicApiHost).origin === serverOrigin();
    const name = isPrimary ? 'host_config_backup.json' : 'host_config.json';
    Network.getCDN(`${backup}/${name}`).subscribe({
      // If the current hosts are blocked, older ones may still work.
      next: (file) => this.apply(file, this.builtIn.version),
      error: () => this.requestBackupConfig(index + 1),
    });
  }
}

export const getHostConfig = (): HostTable => HostConfigManager.shared.config;
