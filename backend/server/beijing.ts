/** The world's times are Beijing's, wherever the server stands. Imported before anything that reads a date. */
process.env.TZ = "Asia/Shanghai";
