import openSqlite, { type Database, type SAHPoolUtil } from '@sqlite.org/sqlite-wasm';

export type { Database, SqlValue } from '@sqlite.org/sqlite-wasm';

const sqlite = openSqlite();

/**
 * Opens the phone's SQL database; only a worker can. The files belong to one window at a time: a further
 * one gets an empty database in memory.
 */
export async function openDatabase(): Promise<Database> {
  const { installOpfsSAHPoolVfs } = await sqlite;
  try {
    await ownFiles();
    return await openFile(await installOpfsSAHPoolVfs({}));
  } catch (problem) {
    return openInMemory(problem);
  }
}

/** An empty database that lasts until the app ends, for a phone that has no room or files for a lasting one. */
export async function openInMemory(why: unknown): Promise<Database> {
  console.warn('The database of this window is in memory:', String(why));
  return new (await sqlite).oo1.DB(':memory:', 'c');
}
/** Opens the database file, or makes it anew when it is damaged: the server fills it again. */
async function openFile(files: SAHPoolUtil): Promise<Database> {
  try {
    return openSound(files);
  } catch (damage) {
    console.warn('The database is made anew:', String(damage));
    await files.wipeFiles();
    return openSound(files);
  }
}

function openSound(files: SAHPoolUtil): Database {
  const database = new files.OpfsSAHPoolDb('/staff.db');
  try {
    // Writing to the browser's files costs by the call, so few large pages beat many small ones.
    database.exec('PRAGMA page_size = 65536; PRAGMA cache_size = -20000');
    const state = database.selectValue('PRAGMA quick_check(1)');
    if (state !== 'ok') throw new Error(String(state));
    return database;
  } catch (damage) {
    database.close();
    throw damage;
  }
}

/** Waits a moment, because a page that is being loaded again has still to let go. */
function ownFiles(): Promise<void> {
  return new Promise((resolve, reject) => {
    const untilTheEnd = () => new Promise<never>(() => resolve());
    navigator.locks.request('staff.db', { signal: AbortSignal.timeout(1000) }, untilTheEnd).catch(reject);
  });
}
