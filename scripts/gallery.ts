import { createServer } from 'vite';
import { startSandbox } from '../sandbox/startSandbox';
import { generateTexts } from './texts';

// Shows the UI components in their main states, with hot reload. Settings: GALLERY_PORT, SANDBOX_PORT. The default ports differ
// from those of `npm start`, so both can run.

await generateTexts();
const sandbox = await startSandbox({ port: Number(process.env.SANDBOX_PORT ?? 8091) });
process.env.EXPO_PUBLIC_SERVER_ORIGIN = sandbox.origin;
const server = await createServer({
  configFile: 'gallery/vite.config.mts',
  logLevel: 'warn',
  server: { port: Number(process.env.GALLERY_PORT ?? 8082) },
});
await server.listen();
console.log(`\n  The gallery is ready: ${server.resolvedUrls?.local[0]}\n`);
