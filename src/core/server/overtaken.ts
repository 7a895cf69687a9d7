/**
 * Ends what nobody waits for any more: a load in whose place the page has started another, together with that one; a
 * load for somebody whom the page isn't about by now; or what a page or user was asked that has gone. What stands after
 * it must not run, but `finally` does.
 */
export class Overtaken extends Error {}
