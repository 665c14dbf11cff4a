import { startSandbox } from './startSandbox';

const sandbox = await startSandbox({ port: Number(process.env.SANDBOX_PORT ?? 8090) });
console.log(`The sandbox exchange answers at ${sandbox.origin}`);
for (const signal of ['SIGINT', 'SIGTERM']) process.once(signal, () => void sandbox.close());
