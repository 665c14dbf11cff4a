import { vi } from 'vitest';
import { WebSocket } from 'ws';

// The test files of one worker share a process: each gets its own copy of our modules.
vi.resetModules();

// Phones and browsers have one, this Node has not.
vi.stubGlobal('WebSocket', WebSocket);
