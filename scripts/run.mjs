// Runs a script, named by its path from this folder, on any clone: first installs missing packages, among them the project's own
// Node, which then runs the script. Plain JavaScript without packages, as older versions of Node start it, too.
import { spawn, spawnSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';
import path from 'node:path';

const [name, ...options] = process.argv.slice(2);

const packagesOf = (file) => (existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')).packages : {});
const wanted = packagesOf('package-lock.json');
const installed = packagesOf('node_modules/.package-lock.json');

/** The project's own Node is a package for each kind of machine. Undefined on machines without one. */
const nodeFolder = Object.keys(wanted).find((folder) => {
  const { bin, os, cpu } = wanted[folder];
  return bin?.node && os === process.platform && cpu === process.arch;
});
if (!nodeFolder && Number.parseInt(process.versions.node) < 24) {
  console.error(`Node ${process.versions.node} is too old: the app needs 24 or newer on this machine.`);
  process.exit(1);
}

// The folder "" is the project itself. Optional packages can be missing, except for the project's Node.
const isMissing = ([folder, { version, optional }]) =>
  folder && (!optional || folder === nodeFolder) && installed[folder]?.version !== version;

if (Object.entries(wanted).some(isMissing)) {
  console.log('Installing packages…');
  const { status } = spawnSync('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'], {
    stdio: 'inherit',
  });
  if (status !== 0) process.exit(status ?? 1);
}

const node = nodeFolder ? path.resolve(nodeFolder, wanted[nodeFolder].bin.node) : process.execPath;
const script = spawn(node, ['--import', 'tsx', `scripts/${name}.ts`, ...options], { stdio: 'inherit' });
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => script.kill(signal));
script.on('exit', (code) => process.exit(code ?? 1));
