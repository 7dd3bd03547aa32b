/*
 * Answers with one fixed IP address as JSON.
 */
import { Hono } from 'hono'

export const publicAddress = new Hono().get('/', c => c.json({ ip: '203.0.113.7' }))
