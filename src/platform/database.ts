import openSqlite, { type Database } from '@sqlite.org/sqlite-wasm';

export type { Database, SqlValue } from '@sqlite.org/sqlite-wasm';

/**
 * Opens the phone's SQL database; only a worker can. The files belong to one window at a time: a further
 * one gets an empty database in memory.
 */
export async function openDatabase(): Promise<Database> {
  const sqlite = await openSqlite();
  try {
    await ownFiles();
    const files = await sqlite.installOpfsSAHPoolVfs({});
    const database = new files.OpfsSAHPoolDb('/staff.db');
    // Writing to the browser's files costs by the call, so few large pages beat many small ones.
    return database.exec('PRAGMA page_size = 65536; PRAGMA cache_size = -20000');
  } catch (problem) {
    console.warn('The database of this window is in memory:', String(problem));
    return new sqlite.oo1.DB(':memory:', 'c');
  }
}

/** Waits a moment, because a page that is being loaded again has still to let go. */
function ownFiles(): Promise<void> {
  return new Promise((resolve, reject) => {
    const untilTheEnd = () => new Promise<never>(() => resolve());
    navigator.locks.request('staff.db', { signal: AbortSignal.timeout(1000) }, untilTheEnd).catch(reject);
  });
}
